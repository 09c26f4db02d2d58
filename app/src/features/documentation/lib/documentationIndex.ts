import { documents } from 'virtual:documents'
import { safeDecodeURIComponent } from '@/shared/utils/uri'
import { placeOf } from './documentAddress'

export interface DocumentationEntry {
  /** The document's name in addresses, unique within its category. */
  slug: string
  /** "root" for documents at the top of the library. */
  categorySlug: string
  /** The document's group in the navigation; "General" where it is missing. */
  category?: string
  title: string
  /** The path below the folder `docs`. */
  path: string
}

/** Every document of the library, in the order of the navigation. */
export const DOCUMENTATION_INDEX: readonly DocumentationEntry[] = documents.map(
  ({ path, title, category }) => ({ ...placeOf(path), category, title, path }),
)

const isEqual = (a: string, b: string) => a.toLowerCase() === b.toLowerCase()

/** The document that an address means; without a category one at the top of the library. */
export const findDocument = (
  categorySlug: string | undefined,
  slug: string,
): DocumentationEntry | undefined =>
  DOCUMENTATION_INDEX.find(
    (entry) =>
      isEqual(entry.slug, slug) &&
      (categorySlug ? isEqual(entry.categorySlug, categorySlug) : entry.categorySlug === 'root'),
  )

/** The document that `/documentation` itself shows. */
export const findFirstDocument = () => findDocument('user', 'readme') ?? findDocument(undefined, 'readme')

/** The lines of the navigation: of a folder of feature documents one stands for all. */
export const listedDocuments: readonly DocumentationEntry[] = DOCUMENTATION_INDEX.flatMap((entry, index) => {
  const { line = entry.title } = documents[index] ?? {}
  return line === null ? [] : [{ ...entry, title: line }]
})

/** The document that an address of the viewer shows. */
export function documentAt(pathname: string): DocumentationEntry | undefined {
  const [, ...names] = pathname
    .split('/')
    .filter(Boolean)
    .map((name) => safeDecodeURIComponent(name))
  if (!names.length) return findFirstDocument()
  if (names.length > 2 || names.includes('')) return undefined
  const [category, slug] = names.length === 2 ? names : [undefined, ...names]
  return findDocument(category, slug ?? '')
}
