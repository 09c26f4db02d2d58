/*
 * Edits the condition and availability of an item and lists its condition log. Choosing a level
 * goes through withCondition, which gets an id fixed for as long as this component is mounted. The
 * log entry with that id brings up a field for its note. The check-in follows for saved items
 * whose category has a diagram.
 */
import { useState } from 'react'
import {
  conditionOf,
  diagramTypeOf,
  type GearStatus,
  gearConditions,
  gearStatuses,
  statusOf,
  withCondition,
} from '@/data/owned-gear'
import { useTranslation } from '@/i18n'
import { Select, TextField } from '@/shared/components'
import { conditionLabel, statusLabel } from '@/shared/components/gearStateWords'
import { formatDate } from '@/shared/utils/dates'
import { conditionNote } from '../words'
import { CheckIn } from './CheckIn'
import type { GearFormPart } from './gearForm'

/** How an item is, since when, and whether it can be had. */
export function ConditionFields({ item, category, set }: GearFormPart & { category: string }) {
  const { t } = useTranslation()
  // Whoever opens the item once notes one change, however many levels they try.
  const [since] = useState(() => String(Date.now()))
  const log = item.condition_log ?? []
  // Undefined until the log holds an entry with this mount's id, so the note field stays hidden
  // before that. Notes are then written to this entry alone; older ones keep theirs.
  const begun = log.find(({ id }) => id === since)
  // The level is applied to the form's latest values, with an empty id put in front for items that
  // have none; an existing id overrides it. Log entries pass their level through conditionOf, so
  // they are worded like the current one.
  return (
    <section className="condition">
      <div className="fields">
        <Select
          label={t('ownedGear.condition', 'Condition')}
          value={conditionOf(item)}
          onChange={(level) => set((values) => withCondition({ id: '', ...values }, level, { since }))}
          options={gearConditions.map((value) => ({ value, label: conditionLabel(t, value) }))}
        />
        <Select<GearStatus>
          label={t('ownedGear.availability', 'Availability')}
          value={statusOf(item)}
          onChange={(status) => set({ status })}
          options={gearStatuses.map((value) => ({ value, label: statusLabel(t, value) }))}
        />
      </div>
      {begun && (
        <TextField
          label={t('ownedGear.whatHappened', 'What happened')}
          value={begun.notes}
          onChange={(notes) =>
            set(({ condition_log = [] }) => ({
              condition_log: condition_log.map((entry) => (entry.id === since ? { ...entry, notes } : entry)),
            }))
          }
        />
      )}
      {item.id && diagramTypeOf(category) && <CheckIn item={item} category={category} />}
      {log.length > 0 && (
        <ul className="ui-facts">
          {log.map(({ id, to, date, notes }) => (
            <li key={id}>
              <span>
                {[conditionLabel(t, conditionOf({ condition: to })), conditionNote(t, notes)]
                  .filter(Boolean)
                  .join(': ')}
              </span>
              <span className="secondary">{formatDate(date)}</span>
            </li>
          ))}
        </ul>
      )}
    </section>
  )
}
