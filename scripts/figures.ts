const written = {
  kB: (bytes: number) => `${(bytes / 1024).toFixed(1)} kB`,
  ms: (time: number) => `${Math.round(time)} ms`,
}

/** Prints a size in bytes or a time. One above its limit, given in kB or ms, is marked, and the program fails in the end. */
export function print(what: string, value: number, unit: keyof typeof written, limit?: number) {
  const isAbove = !!limit && (unit === 'kB' ? value / 1024 : value) > limit
  if (isAbove) process.exitCode = 1
  console.log(
    `  ${what.padEnd(44)}${written[unit](value).padStart(8)}${limit ? `   limit ${limit} ${unit}` : ''}${isAbove ? '   TOO MUCH' : ''}`,
  )
}
