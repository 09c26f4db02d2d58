const shortestStem = 4
const endings = /(?:ungen|ung|ing|ern|ed|en|er|es|em|st|e|n|s|t)$/

/** What inflected forms have in common, in German and English: "geändert" and "ändern", "batteries" and "battery". */
export function stemOf(word: string): string {
  const plain = word.replace(/ies$/, 'y').replace(/^ge(?=\p{L}{4,}(?:t|en)$)/u, '')
  const stem = plain.replace(endings, '')
  return stem !== plain && stem.length >= shortestStem ? stemOf(stem) : plain
}
