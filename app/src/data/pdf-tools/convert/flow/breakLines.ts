import { measureText } from './measureText'

/** Breaks a text between its words. One that is longer than the line stays whole. */
export function breakLines(text: string, width: number, size: number): string[] {
  return text.split('\n').flatMap((line) => {
    const lines = ['']
    for (const word of line.split(/\s+/)) {
      const last = lines.at(-1) ?? ''
      const longer = last ? `${last} ${word}` : word
      if (last && measureText(longer, size) > width) lines.push(word)
      else lines[lines.length - 1] = longer
    }
    return lines
  })
}
