// IDs that feature documents cite are there; one of another folder is a link to its requirements.
import { citedIn, withoutOthers } from '../citations.mjs'
import { pathTo } from '../documents.mjs'
import { featureOf } from '../features.mjs'

const idsOf = ({ requirements }) => new Set(requirements.map(({ id }) => id))

export default function* citations(documents) {
  for (const { path, lines } of documents) {
    const feature = featureOf(path)
    const known = feature && idsOf(feature)
    for (const { is, isMade, text, number: line } of lines) {
      if (is !== 'text' || isMade) continue
      if (feature) {
        for (const id of citedIn(withoutOthers(text), known)) {
          if (!known.has(id))
            yield { path, line, text: `${id} is no requirement here; one of another folder is a link to it` }
        }
      }
      for (const [, words, target] of text.matchAll(/\[([^\]]*)\]\(([^)#\s]*requirements\.md)[^)]*\)/g)) {
        const other = featureOf(pathTo(path, target))
        if (!other) continue // Links have a rule of their own.
        const others = idsOf(other)
        for (const id of citedIn(words, others)) {
          if (!others.has(id)) yield { path, line, text: `${other.folder} has no ${id}` }
        }
      }
    }
  }
}
