import type { Found } from './receiptFields'

const separator = '\\s*[:.]?\\s*'
const number = '((?=[a-z/-]*\\d)[a-z\\d][a-z\\d/-]{2,30})'
const labelled = new RegExp(
  `(?<!\\p{L})(?:(?:rechnung[s-]?|(?:beleg|bon|kassenbon)[\\s-]?)(?:nr\\.?|nummer)|(?:invoice|receipt)\\s*(?:number|no(?!\\p{L})|#))${separator}${number}`,
  'iu',
)
/** Numbers of a tax office, a phone, a table are the same on each receipt of a shop, and those of laws on many. */
const others =
  '(?<!§.{0,20})(?<!(?:vu|terminal|karten|genehmigungs|st|steuer|ust|ust-id|id|tel|fax|kunden|konto|tisch|art|artikel|hr)[.\\s-]{0,3})'
const bare = new RegExp(`(?<!\\p{L})${others}nr\\.?${separator}${number}`, 'iu')

export function extractReceiptNumber(text: string): Found<string> | undefined {
  for (const [pattern, confidence] of [
    [labelled, 0.9],
    [bare, 0.55],
  ] as const) {
    const value = pattern.exec(text)?.[1]
    if (value) return { value, confidence }
  }
  return undefined
}
