import { type ProjectTemplate, templates } from '@/data/records/templates'
import { importLimit, isTooDeep } from '@/data/storage-service'
import { validateDataWithReason } from '@/data/sync/validation'
import { generateId } from '@/shared/utils/generateId'
import { isRecord } from '@/shared/utils/plain'
import type { Category, GearItem, OpenRecord } from '@/types'

const textOr = (value: unknown, fallback = ''): string => (typeof value === 'string' ? value : fallback)
const recordsOf = (value: unknown): OpenRecord[] => (Array.isArray(value) ? value.filter(isRecord) : [])

/** A template gets an id of its own, so that the same file can be read twice. */
const rebuild = (entry: OpenRecord): ProjectTemplate => ({
  ...entry,
  id: generateId(),
  name: textOr(entry.name),
  description: textOr(entry.description),
  tags: Array.isArray(entry.tags) ? [...new Set(entry.tags.filter((tag) => typeof tag === 'string'))] : [],
  lastUsed: null,
  useCount: 0,
  categories: recordsOf(entry.categories).map((category) => ({
    ...(category as unknown as Category),
    id: generateId(),
    name: textOr(category.name),
    items: recordsOf(category.items).map((item) => ({
      ...(item as unknown as GearItem),
      id: generateId(),
      name: textOr(item.name),
    })),
  })),
})

const isTemplate = (entry: unknown): entry is OpenRecord =>
  isRecord(entry) && textOr(entry.name).trim() !== '' && Array.isArray(entry.categories ?? [])

/**
 * Reads one template or a list of them; entries that are none are left out. A file comes from outside: it gets
 * the checks of a backup. Throws for a text that is no JSON, or too long to be a file of ours.
 */
export function readTemplates(text: string): ProjectTemplate[] {
  if (text.length > importLimit) throw new Error('The file is too large')
  const content: unknown = JSON.parse(text)
  const entries: unknown[] = Array.isArray(content) ? content : [content]
  // What no database stores would fail each save from then on.
  const rebuilt = entries
    .filter(isTemplate)
    .filter((entry) => !isTooDeep(entry))
    .map(rebuild)
  return rebuilt
    .filter((template) => validateDataWithReason('templates', template).valid)
    .map((template) => templates.read?.(template) ?? template)
}
