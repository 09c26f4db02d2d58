/** First and last word, as people sign: "Bosse Hinrichsen" is BH. Of a mail address counts what names the person. */
export function initialsOf(name: string): string {
  const words = name
    .replace(/@.*/, '')
    .split(/[\s.-]+/)
    .filter((word) => /^[\p{L}\d]/u.test(word))
  const letters = [words[0], words.length > 1 ? words.at(-1) : undefined].map((word) => [...(word ?? '')][0])
  return letters.join('').toUpperCase() || '?'
}
