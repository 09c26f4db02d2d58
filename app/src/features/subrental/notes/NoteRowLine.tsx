/*
 * Draws one line of a note with its count, its hints and a checkbox for all its units, and unfolds
 * the units and their parts on demand. What it shows is derived from the row on each render; only
 * whether it is open is its own state. Ticks and conditions leave through the actions and return
 * as a new row. The line is memoized with a comparison of its own, which looks into the row by
 * value, since rows are rebuilt on every edit.
 */
import { ChevronDown } from 'lucide-react'
import { memo, useState } from 'react'
import type { NoteKind, NoteRow, NoteUnit } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Badge, Checkbox } from '@/shared/components'
import { ConditionChoice, conditionName } from '@/shared/components/ConditionChoice'
import { classNames } from '@/shared/utils/classNames'
import { isEqual } from '@/shared/utils/difference'
import { AuditStatusBadge, auditStatusOf } from './AuditStatusBadge'
import { AuditActions, type OpenSheet } from './ConditionAudit'
import { noteIssuesOf, unitNameOf } from './noteIssues'
import { useConditionAudit } from './useConditionAudit'
import type { NoteActions } from './useNoteActions'
import './NoteRowLine.css'

/**
 * A line without an entry in the caller's map has no change and gets no badge.
 */
export type RowChange = 'added' | 'modified'

interface NoteRowLineProps {
  /**
   * Compared by value, so a rebuilt row with the same content does not draw the line again.
   */
  row: NoteRow
  /** What became of the line since the rental was accepted. */
  change: RowChange | undefined
  /** What speaks against handing it over: with whom it still is, or that it is in the workshop. */
  hurdle: string
  isClosed: boolean
  isLit: boolean
  /**
   * Compared by identity: a new object on each render would draw every line again.
   */
  actions: NoteActions
  rentalId: string
  kind: NoteKind
  /**
   * Left out of the comparison, so a new function alone does not redraw the line. It has to be a
   * stable one, as the state setter of NoteDialog is.
   */
  onOpenSheet: (sheet: OpenSheet) => void
}

/**
 * Decides what a press on a full line means. With every unit fine, it sends false to checkRow; if
 * one is broken, it sends true, although the line is fully ticked.
 */
const isFine = ({ condition }: NoteUnit) => condition === 'ok'

/** A line of a note: one press ticks all its units, another opens them with their parts. */
export const NoteRowLine = memo(
  function NoteRowLine({
    row,
    change,
    hurdle,
    isClosed,
    isLit,
    actions,
    rentalId,
    kind,
    onOpenSheet,
  }: NoteRowLineProps) {
    const { t } = useTranslation()
    const [isOpen, setIsOpen] = useState(false)
    // "before" counts units that another note has dealt with. They belong to the line but can't be
    // changed here, so they have no entry in units.
    const { key, item, units, before } = row
    // May give nothing; the line then has neither a status badge nor the actions for condition
    // sheets.
    const audit = useConditionAudit(row.gearItem, rentalId, kind)
    const name = item.name?.trim() || t('subrentals.form.nameless', 'Without a name')
    // Any condition counts as done, a broken one included. With 2 units on another note and 3
    // here, of which 1 has a condition, done is 1 + 2 = 3 and total is 3 + 2 = 5, so the box is
    // half ticked.
    const done = units.filter(({ condition }) => condition).length + before
    const total = units.length + before
    // The filter drops an empty half, so that no colon is left without something on both sides.
    const issues = noteIssuesOf(row, t).map(({ what, condition }) =>
      [what, conditionName(t, condition)].filter(Boolean).join(': '),
    )
    // Units without a serial are dropped, which keeps stray commas out of the list.
    const serials = units.map(({ serial }) => serial).filter(Boolean)
    // There is room for one hint, so the most urgent wins: first the issues, then the count of a
    // line that is partly done, such as "3 of 5". A line with no tick or with all of them shows
    // its serials.
    const detail =
      issues.join(', ') ||
      (done && done < total ? t('handover.some', '{done} of {total}', { done, total }) : serials.join(', '))
    // A unit without a name of its own is called like its line.
    const unitName = (unit: NoteUnit) => unitNameOf(row, unit, t) || name
    return (
      <li className={classNames('note-row', isLit && 'is-lit')} data-scan-row={key}>
        <div className="head">
          <button type="button" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
            <span className="qty">
              {total}
              <i>×</i>
            </span>
            <span className="words">
              <b>
                {name}
                {change && (
                  <Badge>
                    {change === 'added'
                      ? t('handover.change.added', 'added')
                      : t('handover.change.modified', 'changed')}
                  </Badge>
                )}
              </b>
              {detail && <small className={issues.length ? 'text-warning' : 'muted'}>{detail}</small>}
              {hurdle && <small className="text-warning">{hurdle}</small>}
            </span>
            {/* Who keeps no condition sheets has nothing to do here. */}
            {(audit?.sheet || audit?.parent) && <AuditStatusBadge status={auditStatusOf(audit.sheet)} />}
            <ChevronDown aria-hidden="true" />
          </button>
          <Checkbox
            aria-label={name}
            checked={done === total}
            indeterminate={done > 0 && done < total}
            disabled={isClosed || !units.length}
            onChange={() => actions.checkRow(row, !(done === total && units.every(isFine)))}
          />
        </div>
        {isOpen && (
          <ul>
            {before > 0 && (
              <li className="muted">{t('handover.earlier', '{count} on another note', { count: before })}</li>
            )}
            {units.flatMap((unit) =>
              unit.parts.map((part, position) => {
                // The first part stands for the unit itself and bears its name; the others are
                // listed beneath it under their own. A unit with a body and two cables gives its
                // name first, then "2× " and the cable. A part without a condition shows the one
                // implied by the unit, which is "ok" or nothing.
                const label = position ? part.name : unitName(unit)
                return (
                  <li key={`${unit.id}:${part.id}`} className={position ? 'part' : undefined}>
                    <span>
                      {position && part.quantity > 1 ? `${part.quantity}× ` : ''}
                      {label}
                    </span>
                    <ConditionChoice
                      label={position ? `${unitName(unit)}, ${label}` : label}
                      condition={part.condition ?? impliedBy(unit)}
                      isLocked={isClosed}
                      onChange={(condition) =>
                        actions.setPart(row, { unitId: unit.id, partId: part.id, condition })
                      }
                    />
                  </li>
                )
              }),
            )}
            {audit && <AuditActions {...{ row, rentalId, kind, isClosed }} onOpen={onOpenSheet} />}
          </ul>
        )}
      </li>
    )
  },
  // Each edit builds all rows anew, and most say the same.
  (before, after) =>
    before.isLit === after.isLit &&
    before.change === after.change &&
    before.hurdle === after.hurdle &&
    before.isClosed === after.isClosed &&
    before.actions === after.actions &&
    isEqual(before.row, after.row),
)

/** A unit that is fine is so with its parts; a broken part says nothing of the others. */
const impliedBy = ({ condition, parts: [body] }: NoteUnit) =>
  (body?.condition ?? condition) === 'ok' ? 'ok' : undefined
