import type { Translate } from '@/i18n'
import { withToggled } from '@/shared/utils/withToggled'
import type { HelpCategory } from '../data/topicMeta'
import { categoryTitle } from '../topicWords'
import './CategoryChips.css'

interface CategoryChipsProps {
  /** Categories with results, and how many each has. */
  counts: ReadonlyMap<HelpCategory, number>
  /** An empty list means all categories. */
  chosen: readonly HelpCategory[]
  onChange: (chosen: HelpCategory[]) => void
  t: Translate
}

/** Narrows results down to some categories. */
export function CategoryChips({ counts, chosen, onChange, t }: CategoryChipsProps) {
  if (counts.size < 2) return null
  const total = [...counts.values()].reduce((sum, count) => sum + count, 0)
  return (
    <fieldset className="help-chips" aria-label={t('help.topics', 'Topics')}>
      <button type="button" aria-pressed={!chosen.length} onClick={() => onChange([])}>
        {t('help.all', 'All')} <small>{total}</small>
      </button>
      {[...counts].map(([id, count]) => (
        <button
          key={id}
          type="button"
          aria-pressed={chosen.includes(id)}
          onClick={() => onChange(withToggled(chosen, id))}
        >
          {categoryTitle(t, id)} <small>{count}</small>
        </button>
      ))}
    </fieldset>
  )
}
