/** Widths of letters in parts of the font's size, rather too wide: what is cut short still fits. */
const widthOf = (sign: string): number => {
  if (/[ .,:;'’|!iIjlftr()[\]/-]/.test(sign)) return 0.36
  if (/[mwMW@%—…]/.test(sign)) return 0.93
  return /[A-Z0-9ÄÖÜ]/.test(sign) ? 0.68 : 0.59
}

/** The part of a text that a box holds, with an ellipsis where something was left out. Both sizes in points. */
export function cutToLines(text: string, boxWidth: number, fontSize: number, lines: number): string {
  const room = boxWidth / fontSize
  let line = 1
  let used = 0
  let kept = ''
  for (const word of text.trim().split(/(?<=[\s-])/)) {
    const width = [...word.trimEnd()].reduce((sum, sign) => sum + widthOf(sign), 0)
    if (used > 0 && used + width > room) {
      line++
      used = 0
    }
    for (const sign of word) {
      // Words that are wider than the box break anywhere.
      if (used + widthOf(sign) > room && sign.trim()) {
        line++
        used = 0
      }
      if (line > lines) return `${kept.slice(0, -2).trimEnd()}…`
      used += widthOf(sign)
      kept += sign
    }
  }
  return kept
}
