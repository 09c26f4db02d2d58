// Guides for users: **bold** words stand on the screen, in English and in full. Labels such as **Storage:** are free.
import { isOnScreen } from '../words.mjs'

const isGuide = ({ path }) => path.startsWith('docs/user/')
/** Opens a line, an entry of a list or a quote, and ends in a colon or full stop. */
const label = /^[\s>]*(?:(?:[-*]|\d+\.)\s+)*\*\*[^*]+[:.]\*\*/

export default function* words(documents) {
  for (const { path, lines } of documents.filter(isGuide)) {
    for (const { is, text, number: line } of lines) {
      if (is !== 'text') continue
      const plain = text
        .replace(/(`+)(.+?)\1(?!`)/g, '')
        .replace(/\[([^\]]*)\]\([^)]*\)/g, '$1')
        .replace(label, '')
      for (const [, name] of plain.matchAll(/\*\*(.+?)\*\*/g)) {
        const said = name.replace(/\\(.)/g, '$1')
        if (isOnScreen(said)) continue
        yield {
          path,
          line,
          text: said.includes('→')
            ? `"${said}": write each word of a path bold by itself, **…** → **…**`
            : `no screen says "${said}"`,
        }
      }
    }
  }
}
