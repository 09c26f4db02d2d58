import type { ProjectDocument } from '@/data/records/project-sections/documents'

export interface DocumentFilter {
  query: string
  /** A kind of document, or empty for all. */
  type: string
  /** The id of a folder, "none" for what lies in none, or empty for all. */
  folder: string
}

export const noFilter: DocumentFilter = { query: '', type: '', folder: '' }
export const withoutFolder = 'none'

const plain = (text: string) =>
  text.toLocaleLowerCase().normalize('NFKD').replace(/\p{M}/gu, '').replaceAll('ß', 'ss')

/** Documents whose name and notes hold all words of a search, of the chosen kind and folder. */
export function narrowDocuments(
  documents: readonly ProjectDocument[],
  { query, type, folder }: DocumentFilter,
  folderIds: ReadonlySet<string>,
): ProjectDocument[] {
  const words = plain(query).split(/\s+/).filter(Boolean)
  return documents.filter(({ file_name, notes, document_type, folder_id }) => {
    const text = plain(`${file_name} ${notes}`)
    const place = folderIds.has(folder_id) ? folder_id : withoutFolder
    return (
      words.every((word) => text.includes(word)) &&
      (!type || document_type === type) &&
      (!folder || place === folder)
    )
  })
}
