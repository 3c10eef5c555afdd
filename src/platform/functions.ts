/** Functions that browsers got in 2021. Many handhelds keep an older one for good. */
const add = (owner: object, name: string, value: (...given: any[]) => unknown) =>
  name in owner || Object.defineProperty(owner, name, { value, configurable: true, writable: true })

add(Object, 'hasOwn', (owner: object, name: string) => Object.prototype.hasOwnProperty.call(owner, name))
add(Array.prototype, 'at', function (this: unknown[], index: number) {
  return this[index < 0 ? this.length + index : index]
})
