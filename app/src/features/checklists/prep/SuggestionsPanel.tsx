/*
 * Lists proposed tasks with a checkbox each and hands the chosen ones over to be added. Proposals,
 * selection and counts all come from the proposals object, and each press calls one of its
 * methods; the panel holds only a reference to its title. Both ways out, closing and adding, end
 * in closePreview.
 */
import { Plus } from 'lucide-react'
import { useEffect, useRef } from 'react'
import type { ProposedLine } from '@/data/checklists'
import { useTranslation } from '@/i18n'
import { Button, Checkbox } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import type { ChecklistSuggestions } from './useChecklistSuggestions'
import './SuggestionsPanel.css'

interface SuggestionsPanelProps {
  proposals: ChecklistSuggestions
  /**
   * Gets the chosen lines only. What else is stored with them is up to the caller.
   */
  onAdd: (lines: readonly ProposedLine[]) => void
}

export function SuggestionsPanel({ proposals, onAdd }: SuggestionsPanelProps) {
  const { t, tPlural } = useTranslation()
  const { suggestions, selectedIds, selectedCount, totalCount, duplicateCount } = proposals
  // Also true for 0 of 0, which does not show: the checkbox for all needs at least two lines.
  const areAllChosen = selectedCount === totalCount
  // Target for the scrolling below, which runs when the panel appears and again whenever
  // suggestions is a new array. With nearest, the page stays where it is if the title is already
  // in view.
  const title = useRef<HTMLHeadingElement>(null)
  // On phones they stand above or below the list, out of sight of whoever asked for them.
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever asks again looks for them again
  useEffect(() => void title.current?.scrollIntoView({ block: 'nearest' }), [suggestions])
  // The checkbox for all has three states: with 5 lines it is empty at 0 chosen, indeterminate at
  // 2 and ticked at 5. A press chooses all unless all are chosen already, so it leads from 2 to 5
  // and from there to 0. The button for adding is there only while something is chosen, so onAdd
  // is not called for an empty choice.
  return (
    <div className="ui-card suggested">
      <div className="line">
        <h3 ref={title} className="grow">
          {t('checklists.suggest.title', 'Suggestions')}
        </h3>
        {duplicateCount > 0 && (
          <small className="muted">
            {t('checklists.suggest.duplicates', '{count} already on the list', { count: duplicateCount })}
          </small>
        )}
      </div>
      {totalCount > 1 && (
        <Checkbox
          checked={areAllChosen}
          indeterminate={selectedCount > 0 && !areAllChosen}
          onChange={areAllChosen ? proposals.selectNone : proposals.selectAll}
        >
          {t('checklists.suggest.all', 'All')}
        </Checkbox>
      )}
      {totalCount === 0 && (
        <p className="muted">{t('checklists.suggest.none', 'Nothing new for this list.')}</p>
      )}
      <ul>
        {suggestions.map(({ id, label, notes, dueDate }) => (
          <li key={id}>
            <Checkbox checked={selectedIds.has(id)} onChange={() => proposals.toggleSelection(id)}>
              <span>
                {label}
                {(notes || dueDate) && (
                  <small className="muted">{[notes, formatDate(dueDate)].filter(Boolean).join(', ')}</small>
                )}
              </span>
            </Checkbox>
          </li>
        ))}
      </ul>
      <div className="line buttons">
        <Button onClick={proposals.closePreview}>{t('ui.close', 'Close')}</Button>
        {selectedCount > 0 && (
          <Button
            icon={Plus}
            onClick={() => {
              // The chosen lines are read and handed over before the preview closes, so they do
              // not depend on what closing does to the selection.
              onAdd(proposals.getSelectedItems())
              proposals.closePreview()
            }}
          >
            {tPlural('checklists.suggest.add', selectedCount, {
              one: 'Add {count} task',
              other: 'Add {count} tasks',
            })}
          </Button>
        )}
      </div>
    </div>
  )
}
