import { documentAddress } from './documentAddress'
import { DOCUMENTATION_INDEX } from './documentationIndex'

interface DocumentationTarget {
  /** Address of a document within the application. */
  to: string
  /** Empty, or "#" and what follows it. */
  hash: string
}

const library = 'https://library.invalid/'
const libraryReadme = 'README.md'

/** Some documents have hundreds of links, and the library thousands of documents. */
const byPath = new Map(DOCUMENTATION_INDEX.map((document) => [document.path.toLowerCase(), document]))

/** The path in the library that a link means from within another document. */
function findPath(from: string, link: string): string | null {
  if (!link) return from
  try {
    const { pathname } = new URL(link, new URL(from, library))
    return decodeURIComponent(pathname).replace(/^\/+|\/+$/g, '')
  } catch {
    return null // "%ZZ"
  }
}

/** Where a link of a document leads; null when the library has nothing there. */
export function resolveDocumentationLink(
  currentPath: string,
  href: string | null | undefined,
): DocumentationTarget | null {
  if (!href) return null
  const [, link = '', hash = ''] = /^([^#]*)(#.+)?/s.exec(href) ?? []
  const path = findPath(currentPath || libraryReadme, link.replace(/\?.*/s, ''))
  if (path === null) return null
  const name = path.toLowerCase()
  const entry = (name.endsWith('.md') ? undefined : byPath.get(`${name}.md`)) ?? byPath.get(name)
  return entry ? { to: documentAddress(entry), hash } : null
}
