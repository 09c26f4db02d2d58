/*
 * Lets somebody write a journal entry by hand, or book a bank line, and posts it through
 * postEntry. The draft lives in useDraft: it starts either empty or as draftOf makes it from the
 * bank line, each input changes it through set, and check goes over its day and its lines. Amounts
 * stand in two columns, Soll and Haben, until save turns each line into one side with one amount.
 * The rest between both columns is worked out again on each render, feeds the status text and
 * fills the next line that is added.
 */
import { roundMoney } from '@common/money'
import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { postEntry } from '@/core/ledger'
import { accounts as known } from '@/data/accounting'
import { fiscalYearAt, type UnbookedLine } from '@/data/accounting/ledger'
import { useTranslation } from '@/i18n'
import { Button, Combobox, FormDialog, IconButton, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { generateId } from '@/shared/utils/generateId'
import { formatSum } from '@/shared/utils/readAmount'
import type { Ledger } from '../useLedger'
import './EntryDialog.css'

/**
 * One line of the form. Soll and Haben are kept apart as the two inputs show them; only save folds
 * them into a side and an amount.
 */
interface LegDraft {
  id: string
  accountNumber: string | null
  soll: number | null
  haben: number | null
}

/**
 * The id exists for the form alone: React keys, change and the remove button find a line by it,
 * and save leaves it out.
 */
const emptyLeg = (): LegDraft => ({ id: generateId(), accountNumber: null, soll: null, haben: null })
/**
 * An amount of 0 counts as nothing, so a line with no account and a 0 in it is still unused and
 * gets dropped.
 */
const isUsed = ({ accountNumber, soll, haben }: LegDraft) => !!(accountNumber || soll || haben)

/** How much Soll exceeds Haben. */
const restOf = (legs: readonly LegDraft[]): number =>
  roundMoney(legs.reduce((sum, { soll, haben }) => sum + (soll ?? 0) - (haben ?? 0), 0))

/** What the bank knows of an entry: its own side, and how much the other account has to take. */
function draftOf({ line, rest }: UnbookedLine) {
  // The sign of the amount only chooses the side; the figure on both lines is the rest, so a line
  // that is partly booked proposes just what is left.
  const { amount, bookingDate, counterparty, purposeText } = line
  const [here, there] = amount > 0 ? (['soll', 'haben'] as const) : (['haben', 'soll'] as const)
  return {
    date: bookingDate,
    description: [counterparty, purposeText].filter(Boolean).join(', '),
    legs: [
      { ...emptyLeg(), accountNumber: known.bank, [here]: rest },
      { ...emptyLeg(), [there]: rest },
    ],
  }
}

interface EntryDialogProps {
  ledger: Ledger
  description?: string
  /** The bank line that is booked. */
  unbooked?: UnbookedLine
  onCreated: (id: string) => void
  onClose: () => void
}

/** An entry by hand: it can be posted once both sides are equal. */
export function EntryDialog({ ledger, description = '', unbooked, onCreated, onClose }: EntryDialogProps) {
  const { t, locale } = useTranslation()
  const { model, companyId, fiscalYears, today } = ledger
  const { fiscalYear, chart } = model
  // Days are compared as text, which works because year, month and day stand in that order with
  // fixed lengths. Outside the shown year the draft begins on its last day, unless a bank line
  // brings its own day.
  const isWithin = today >= fiscalYear.start && today <= fiscalYear.end
  // Once: lines that get new ids while somebody types would be other lines.
  const [empty] = useState(() => ({
    date: isWithin ? today : fiscalYear.end,
    description,
    belegfeld1: '',
    legs: [emptyLeg(), emptyLeg()],
    ...(unbooked && draftOf(unbooked)),
  }))
  // The keys of the draft are the names that field(...) and faults use below, so a renamed key has
  // to change in all these places.
  const form = useDraft(empty, {
    name: 'journalEntry',
    // The empty day is tested first, so fiscalYearAt is only asked about a day that is there. The
    // lock is looked up for the chosen day, which may lie in another year than the one on screen.
    check: ({ date, legs }) => ({
      date: !date
        ? t('ledger.form.needsDate', 'Choose the day.')
        : fiscalYearAt(date, fiscalYears, companyId).closedAt
          ? t('ledger.form.isLocked', 'The books of that day are locked.')
          : null,
      legs: faultOf(legs),
    }),
    save: (_, { legs, ...entry }) => {
      // The filter is the same as in faultOf, so what was checked is what gets posted. Because the
      // check lets through just one amount above 0 for each line, a filled Soll decides the side
      // and the fallback to 0 isn't reached.
      const posted = postEntry(
        {
          ...entry,
          standsFor: unbooked && `bank line ${unbooked.line.id}`,
          belegfeld1: entry.belegfeld1.trim() || null,
          legs: legs.filter(isUsed).map(({ accountNumber, soll, haben }) => ({
            accountNumber,
            side: soll ? 'soll' : 'haben',
            amount: soll ?? haben ?? 0,
          })),
        },
        companyId,
      )
      onCreated(posted.id)
    },
  })
  const { field, values, set, faults } = form
  // Above 0 Haben is short, below 0 Soll is. With 119 in Soll and 100 in Haben the rest is 19, and
  // a new line starts with 19 in Haben.
  const rest = restOf(values.legs)

  // Gives the first fault alone, from the coarse to the fine: enough lines, then accounts, then
  // amounts, and the balance last, when each line is known to be complete.
  function faultOf(legs: readonly LegDraft[]): string | null {
    const used = legs.filter(isUsed)
    if (used.length < 2) return t('ledger.form.needsLegs', 'An entry needs two accounts.')
    if (used.some(({ accountNumber }) => !accountNumber))
      return t('ledger.form.needsAccount', 'Choose an account for each amount.')
    // A 0 or a negative amount fails, and so do amounts on both sides. A 0 in Soll beside 50 in
    // Haben fails too, since ?? keeps the 0.
    if (used.some(({ soll, haben }) => !((soll ?? haben ?? 0) > 0) || (soll && haben)))
      return t('ledger.form.needsAmount', 'Each account needs one amount, on one side.')
    return restOf(used) ? t('ledger.form.isUnbalanced', 'Soll and Haben have to be equal.') : null
  }

  // Builds on the lines that set hands in, not on those of the last render. The amount fields send
  // null for the other side along with a filled amount, so typing in Haben empties Soll; clearing
  // a field leaves the other as it is.
  const change = (id: string, fields: Partial<LegDraft>) =>
    set(({ legs }) => ({ legs: legs.map((leg) => (leg.id === id ? { ...leg, ...fields } : leg)) }))
  const accounts = chart
    .filter(({ active }) => active)
    .map(({ number, name }) => ({ value: number, label: `${number} ${name}` }))
  return (
    <FormDialog
      form={form}
      title={t('ledger.entry.new', 'New entry')}
      action={t('ledger.form.post', 'Post')}
      width={640}
      onClose={onClose}
    >
      <FieldGrid>
        <DayField label={t('ledger.column.date', 'Date')} {...field('date')} />
        <TextField label={t('ledger.column.document', 'Receipt')} {...field('belegfeld1')} />
        <TextField className="whole" label={t('ledger.column.text', 'Text')} {...field('description')} />
      </FieldGrid>
      <div className="ledger-legs">
        {values.legs.map((leg, index) => (
          <fieldset key={leg.id} aria-label={t('ledger.form.leg', 'Line {number}', { number: index + 1 })}>
            <Combobox
              label={t('ledger.form.account', 'Account')}
              value={leg.accountNumber}
              options={accounts}
              onChange={(accountNumber) => change(leg.id, { accountNumber })}
            />
            <AmountField
              label="Soll"
              value={leg.soll}
              onChange={(soll) => change(leg.id, { soll, ...(soll && { haben: null }) })}
            />
            <AmountField
              label="Haben"
              value={leg.haben}
              onChange={(haben) => change(leg.id, { haben, ...(haben && { soll: null }) })}
            />
            <IconButton
              icon={X}
              variant="quiet"
              label={t('ledger.form.removeLeg', 'Remove line')}
              disabled={values.legs.length < 3}
              onClick={() => set(({ legs }) => ({ legs: legs.filter(({ id }) => id !== leg.id) }))}
            />
          </fieldset>
        ))}
        <div className="rest">
          <Button
            icon={Plus}
            size="sm"
            onClick={() =>
              set(({ legs }) => ({
                // The new line takes what is missing.
                legs: [
                  ...legs,
                  { ...emptyLeg(), ...(rest > 0 ? { haben: rest } : rest < 0 ? { soll: 0 - rest } : {}) },
                ],
              }))
            }
          >
            {t('ledger.form.addLeg', 'Add line')}
          </Button>
          <p role="status" className={rest ? 'warn' : 'muted'}>
            {rest
              ? t('ledger.form.rest', '{amount} € are missing in {side}', {
                  amount: formatSum(Math.abs(rest), locale),
                  side: rest > 0 ? 'Haben' : 'Soll',
                })
              : t('ledger.form.isBalanced', 'Soll and Haben are equal')}
          </p>
        </div>
        {faults.legs && (
          <p role="alert" className="err">
            {faults.legs}
          </p>
        )}
      </div>
    </FormDialog>
  )
}
