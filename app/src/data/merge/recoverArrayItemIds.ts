import { isRecord } from '@/shared/utils/plain'
import { stableStringify } from '@/shared/utils/stableStringify'

type Item = Record<string, unknown>

interface Lists {
  base: Item[]
  local: Item[]
  remote: Item[]
}

const hasId = ({ id }: Item) => typeof id === 'string' && id !== ''
const contentOf = ({ id: _id, ...fields }: Item) => stableStringify(fields)

/**
 * Older data holds lists whose rows have no ids. They get those of the list that has them, by their place; null where
 * nothing is missing, or a row may have moved.
 */
export function recoverArrayItemIds(base: unknown, local: unknown, remote: unknown): Lists | null {
  const lists = { base, local, remote } as Record<keyof Lists, unknown>
  for (const key of ['base', 'local', 'remote'] as const) {
    const list = lists[key]
    lists[key] = Array.isArray(list) ? list : []
    if (!(lists[key] as unknown[]).every(isRecord)) return null
  }
  const found = lists as unknown as Lists
  if (Object.values(found).every((list) => list.every(hasId))) return null // nearly always, so nothing is compared
  const reference = [found.local, found.remote, found.base].find((list) => list.length && list.every(hasId))
  if (!reference) return null
  const contents = reference.map(contentOf)
  let isRecovered = false

  for (const key of ['base', 'local', 'remote'] as const) {
    const list = found[key]
    if (list.every(hasId)) continue
    if (list.some(hasId) || list.length !== reference.length) return null
    const hasMoved = list.some((item, index) => {
      const content = contentOf(item)
      return content !== contents[index] && contents.includes(content)
    })
    if (hasMoved) return null
    found[key] = list.map((item, index) => ({ ...item, id: reference[index]?.id }))
    isRecovered = true
  }
  return isRecovered ? found : null
}
