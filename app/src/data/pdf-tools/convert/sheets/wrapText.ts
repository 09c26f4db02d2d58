import { measureText } from '../flow/measureText'

/** A line ends after blanks, after a hyphen or stroke before a letter, and beside Chinese, Japanese and Korean signs. */
const lineEnds = /(?<= )(?! )|(?<=[-–—/|!?])(?=\p{L})|(?<=[\u2E80-\uD7A3])(?![、。，．！？」』）])/u

/** Longer ones are no words, but addresses and codes: they begin where there is room. */
const longestWord = 30

/** The lines of a text in a cell. What has no room on a line of its own breaks anywhere. */
export function wrapText(text: string, width: number, size: number): string[] {
  const lines: string[] = []
  let line = ''
  let used = 0
  const endLine = () => {
    lines.push(line.trimEnd())
    line = ''
    used = 0
  }
  const add = (part: string) => {
    if (line && used + measureText(part.trimEnd(), size) > width) endLine()
    line += part
    used += measureText(part, size)
  }
  for (const paragraph of text.split(/\r\n?|\n/)) {
    for (const word of paragraph.trim().split(lineEnds)) {
      const isWord = word.length <= longestWord
      if (isWord && measureText(word.trimEnd(), size) <= width) add(word)
      else {
        if (isWord && line) endLine()
        for (const sign of word) add(sign)
      }
    }
    endLine()
  }
  return lines
}
