import { textOf } from '../values'

const digits = '零壹贰叁肆伍陆柒捌玖'
const units = ['', '拾', '佰', '仟', '万', '拾', '佰', '仟', '亿', '拾']

/** The whole yuan of an amount in financial capitals, without a currency word; nothing for 0, for no number and beyond ten digits. */
export function Arabia_To_SimplifiedChinese(amount: unknown) {
  const [, sign, whole = ''] = /^([-+]?)0*(\d{0,10})(?:\.\d*)?$/.exec(textOf(amount).replace(/[,\s]/g, '')) ?? []
  let words = [...whole]
    .map((digit, index) => {
      const position = whole.length - 1 - index
      return digits[Number(digit)] + (digit !== '0' || position % 4 === 0 ? units[position] : '')
    })
    .join('')
  while (/零零|零亿|亿万|零万/.test(words))
    words = words.replace('零亿', '亿').replace('亿万', '亿').replace('零万', '万').replace('零零', '零')
  words = words.replace(/零$/, '')
  return words && sign === '-' ? `负${words}` : words
}
