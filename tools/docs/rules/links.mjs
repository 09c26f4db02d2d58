// Each link leads to a document or file, and to a heading that is there. What somebody still writes may be linked.
import { documentPaths, headingsOf, isAhead, pathTo, readDocument } from '../documents.mjs'
import { isFile, isFolder } from '../files.mjs'

/**
 * Kept by path, since many links may lead into one document and its headings needn't be read again
 * for each.
 */
const headings = new Map()
function hasHeading(path, id) {
  if (!headings.has(path)) headings.set(path, new Set(headingsOf(readDocument(path)).map(({ id }) => id)))
  return headings.get(path).has(id)
}

export default function* links(documents) {
  for (const { path, lines } of documents) {
    for (const { is, text, number: line } of lines) {
      if (is !== 'text') continue
      // An example of a link within code is no link. A word takes its place, so a link whose label
      // is code keeps its form and is still checked.
      const withoutCode = text.replace(/(`+)(.+?)\1(?!`)/g, 'code')
      for (const [, target] of withoutCode.matchAll(/\]\(<?([^)\s>]*)>?(?:\s+"[^"]*")?\)/g)) {
        if (target.startsWith('file:')) yield { path, line, text: `${target} is there on one machine only` }
        // Links with a scheme, such as https: or mailto:, end here unchecked, and so do those with
        // file: once they are reported.
        if (/^[a-z]+:/i.test(target)) continue
        const [link, id] = target.split('#')
        // "#top" has nothing before the "#" and means this document itself.
        const meant = link ? pathTo(path, link.split('?')[0]) : path
        if (!isFile(meant) && !isFolder(meant)) {
          if (!isAhead(meant)) yield { path, line, text: `the link to ${target} leads nowhere` }
        } else if (id && documentPaths.includes(meant) && !hasHeading(meant, id))
          yield { path, line, text: `${meant} has no heading #${id}` }
      }
    }
  }
}
