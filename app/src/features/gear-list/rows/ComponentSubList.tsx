/*
 * Lists the named parts of owned gear, or the items of a gear set, each with a whole count.
 */
import type { Translate } from '@/i18n'
import './ComponentSubList.css'

export interface GearComponent {
  id: string
  name?: string
  /**
   * Read through Number and cut to a whole: 2.7 shows as 2, while 0, a missing value or plain
   * words show as 1.
   */
  quantity?: unknown
}

interface ComponentSubListProps {
  components: readonly GearComponent[]
  itemName?: string
  t: Translate
}

/** What one piece of owned gear consists of. */
export function ComponentSubList({ components, itemName = '', t }: ComponentSubListProps) {
  // Blank names would leave bare bullets.
  const named = components.filter(({ name }) => name?.trim())
  if (!named.length) return null
  return (
    <ul
      className="components"
      data-testid="component-sublist"
      aria-label={t('items.components.label', 'Components of {name}', { name: itemName.trim() }).trim()}
    >
      {named.map(({ id, name, quantity }) => (
        <li key={id} data-testid="component-row">
          • {name?.trim()} × {Number(quantity) >= 1 ? Math.trunc(Number(quantity)) : 1}
        </li>
      ))}
    </ul>
  )
}
