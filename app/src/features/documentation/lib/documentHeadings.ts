import { documents } from 'virtual:documents'
import GithubSlugger from 'github-slugger'
import { hasAllTerms, searchField, tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import { DOCUMENTATION_INDEX, type DocumentationEntry } from './documentationIndex'
import type { ListedDocument } from './listDocuments'

export interface DocumentHeading {
  id: string
  title: string
  /** 2 to 6: the first level is the title of the document. */
  level: number
}

/** The headings below the title, with the ids that they have on the page. */
export function readHeadings(document: ListedDocument | undefined): DocumentHeading[] {
  if (!document) return []
  const ids = new GithubSlugger()
  ids.slug(document.title)
  return document.headings.map((heading) => {
    const level = heading.indexOf(' ')
    const title = heading.slice(level + 1)
    return { id: ids.slug(title), title, level }
  })
}

const listed = new Map(documents.map((document) => [document.path, document]))

export const headingsOf = (path: string) => readHeadings(listed.get(path))

export interface FoundHeading {
  document: DocumentationEntry
  /** Missing where the title of the document itself fits. */
  heading?: DocumentHeading
}

const mostFound = 40

/** Titles first, then the headings of all documents: each with every word of the query, in it or in its title. */
export function searchHeadings(query: string): FoundHeading[] {
  const terms = tokenizeSearchQuery(query)
  if (!terms.length) return []
  const titles: FoundHeading[] = []
  const headings: FoundHeading[] = []
  for (const document of DOCUMENTATION_INDEX) {
    const title = searchField(document.title)
    if (hasAllTerms([title], terms)) titles.push({ document })
    else if (headings.length < mostFound) {
      for (const heading of headingsOf(document.path)) {
        const own = searchField(heading.title)
        const isFound = terms.some((term) => hasAllTerms([own], [term])) && hasAllTerms([title, own], terms)
        if (isFound) headings.push({ document, heading })
      }
    }
  }
  return [...titles, ...headings].slice(0, mostFound)
}
