// Guides for users: `<kbd>quick-search</kbd>` becomes the reader's own keys for it; other keys do something somewhere.
import { actionOfChord, chordOfAction, isChord, toChord } from '../keys.mjs'

/**
 * With the u flag, "." takes one whole character, even one of two code units. These keys pass
 * without a look at what listens to them.
 */
const single = /^(.|Enter|Esc|Tab|Space|Del|Backspace|Home|End|F\d+|Page (Up|Down))$/u

export default function* keys(documents) {
  for (const { path, lines } of documents.filter(({ path }) => path.startsWith('docs/user/'))) {
    for (const { is, isMade, text, number: line } of lines) {
      if (is !== 'text' || isMade) continue
      for (const [, name] of text.matchAll(/<kbd>(.+?)<\/kbd>/g)) {
        if (single.test(name) || chordOfAction(name)) continue
        // The action is asked for first: keys that belong to one are reported with its name, even
        // though something listens to them. Only the rest must be a known chord.
        const action = actionOfChord(toChord(name))
        if (action)
          yield { path, line, text: `write <kbd>${action}</kbd>: people may have chosen other keys` }
        else if (!isChord(toChord(name))) yield { path, line, text: `nothing listens to ${name}` }
      }
    }
  }
}
