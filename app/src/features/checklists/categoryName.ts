import type { ChecklistGroup } from '@/data/checklists'
import type { Translate } from '@/i18n'

/** The name of a group; one that the application does not know goes by its key. */
export const categoryName = (
  t: Translate,
  { label, fallback }: Pick<ChecklistGroup<unknown>, 'label' | 'fallback'>,
) => (label.startsWith('checklists.category.') ? t(label, fallback) : fallback)
