const countedName = /^\s*([1-9]\d{0,3})(?:[x×]\s+|\s[x×]\s+(?=\p{L})|\s?(?:stk\.?|stück|pcs\.?)\s+)(.*)$/iu

/** "Sandbag x3", "Sandbag, 3 Stk.": a "frame 4 x 4" and an "extender 2x" are one. */
const countedBehind =
  /^(.*[^\s,]),?\s+(?:[x×]([1-9]\d{0,2})|(?<!(?:^|\s)\d+\s+)[x×]\s([1-9]\d{0,2})|\(([1-9]\d{0,2})[x×]\)|\([x×]\s?([1-9]\d{0,2})\)|([1-9]\d{0,2})\s?(?:stk\.?|stück|pcs\.?))\s*$/iu

interface CountedName {
  quantity: string
  name: string
}

/** "3x sandbag" and "3 Stk. sandbag", as people call it out, as number and name. "4x5" and "4 x 4 frame" belong to a name. */
export function splitCountedName(text: string): CountedName | undefined {
  const [, quantity, name] = countedName.exec(text) ?? []
  return quantity && name !== undefined ? { quantity, name } : undefined
}

/** What a number before it measures: one letter, as in "5 m" and "12 V", but not in "6 V-Mount", or one of these. */
const measure = [
  String.raw`\p{L}(?!-\p{L})`,
  'mm|cm|dm|km|m[23]|meters?|metres?|in|inch|inches|zoll|ft|feet|foot|fuß',
  'kv|volts?|kw|watts?|va|kva|ah|mah|wh|kwh|amps?|ampere|kelvin',
  'hz|khz|mhz|ghz|mb|gb|tb|kg|lbs?|ml|liter|min|stops?|grad|degrees?',
  'pins?|pole?|polig|fach|ways?|ports?|channels?|kanal|bank|er',
].join('|')
/** A digit behind it makes it a name: "2 C300" are two cameras. */
const measured = String.raw`(?:${measure})(?![\p{L}\d])`
const typedName = new RegExp(
  String.raw`^\s*([1-9]\d{0,3})\s+((?!${measured})\p{L}.*|\d+[x×]\d.*|\d[\d.,]*(?:-\d+)?\s?${measured}.*)$`,
  'iu',
)

/**
 * "3 sandbags" and "3x sandbag", as people type them, as number and name. A number that belongs to a name stays there:
 * before a measure, as in "50 mm lens", and where the whole text `isName` of something.
 */
export function splitTypedName(text: string, isName: (text: string) => boolean): CountedName | undefined {
  const counted = splitCountedName(text)
  if (counted) return counted
  const [, before, ...counts] = countedBehind.exec(text) ?? []
  const [, quantity, name] = before ? ['', counts.find(Boolean), before.trim()] : (typedName.exec(text) ?? [])
  return quantity && name && !isName(text.trim()) ? { quantity, name } : undefined
}

/** Whether somebody who typed "5 ser" and took "5 Series Monitor" meant its name, and not five of them. */
export const isBeginningOf = (text: string, name: string): boolean =>
  name.toLowerCase().startsWith(text.trim().toLowerCase())
