// No sentence of more than ten words stands in ten folders of features: it says nothing about any of them.
import { featureOf } from '../features.mjs'

export const isAboutAll = true
const mostWords = 10
const mostFolders = 9

export default function* sentences(documents) {
  const known = new Map()
  for (const { path, lines } of documents) {
    const folder = featureOf(path)?.folder
    if (!folder) continue
    for (const { is, isMade, text, number: line } of lines) {
      if (is !== 'text' || isMade) continue
      // Cells of a table count as sentences of their own; an escaped "|" doesn't part them.
      for (const sentence of text.split(/(?<=[.!?:;])\s+|\s*(?<!\\)\|\s*/)) {
        const words = sentence.toLowerCase().match(/[\p{L}\d]+/gu) ?? []
        if (words.length <= mostWords) continue
        // Case and punctuation are gone from the key, so sentences that differ only in these count
        // as one.
        const key = words.join(' ')
        const places = known.get(key) ?? new Map()
        // A folder counts once however often it repeats the sentence, and keeps the first place.
        // At ten folders, the size is above 9 and the sentence is reported.
        known.set(key, places.has(folder) ? places : places.set(folder, { path, line, sentence }))
      }
    }
  }
  for (const places of known.values()) {
    if (places.size > mostFolders) {
      const [{ path, line, sentence }] = places.values()
      yield { path, line, text: `${places.size} folders say "${sentence}": it fits any feature` }
    }
  }
}
