import { reportWarn } from '@/shared/services/logger'
import { type DocumentationEntry, findDocument } from './documentationIndex'
import { findModule, moduleKey } from './documentTexts'
import { parseFrontMatter } from './parseFrontMatter'

export interface LoadedDocument extends DocumentationEntry {
  /** Markdown, without the front matter. */
  content: string
  lastUpdated?: unknown
  version?: unknown
}

const source = 'documentationLoader'

/** Loads one document. Null when the library has none there, and when its text could not be fetched. */
export async function documentationLoader(
  categorySlug: string | undefined,
  slug: string,
): Promise<LoadedDocument | null> {
  const entry = findDocument(categorySlug, slug)
  if (!entry) return null
  const key = moduleKey(entry.path)
  const load = findModule(entry.path)
  if (!load) {
    reportWarn({ message: `Documentation file not found in glob: ${key}`, source })
    return null
  }
  try {
    const { data, content } = parseFrontMatter(await load())
    return { ...entry, ...data, content }
  } catch (error) {
    reportWarn({ message: `Error loading docs: ${key}`, error, source })
    return null
  }
}
