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
  const candidates = /\.md$/i.test(path) ? [path] : [`${path}.md`, path]
  const isMeant = (name: string) =>
    candidates.some((candidate) => candidate.toLowerCase() === name.toLowerCase())
  const entry = DOCUMENTATION_INDEX.find((document) => isMeant(document.path))
  return entry ? { to: documentAddress(entry), hash } : null
}
