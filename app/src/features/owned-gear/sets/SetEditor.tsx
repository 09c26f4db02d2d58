/*
 * Edits a set, new or stored, in a dialog. `useDraft` holds the values, starting from the stored
 * record where there is one; its `check` finds faults by field, and its `save` writes the changed
 * fields of a stored set or adds a new set whole. The members, the items left to add and the price
 * shown are derived from that draft and the register. On closing, a stored set whose facts differ
 * from those at opening may first lead to a question about the projects that hold it.
 */
import { useMemo, useState } from 'react'
import {
  addGearSet,
  countProjectsWithSet,
  gearSetFacts,
  membersOf,
  pushGearSet,
  updateGearSet,
} from '@/core/owned-gear/sets'
import { offerUndo, useRecord } from '@/core/records'
import {
  calculateGearSetPricing,
  type GearSetDraft,
  isOwnedGearThere,
  normalizeSetDraft,
} from '@/data/owned-gear'
import { type GearSet, gearSets, pricingModes } from '@/data/records/gearSets'
import { type Translate, useTranslation } from '@/i18n'
import {
  Combobox,
  ConfirmDialog,
  FormDialog,
  Select,
  Slate,
  SlateCell,
  TextField,
  ToggleSwitch,
} from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { useListedGear } from '@/shared/hooks/device/useListedGear'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatAmount } from '@/shared/utils/readAmount'
import { PeriodAmounts } from '../editor/PeriodAmounts'
import { SetLabel } from '../labels/SetLabel'
import { MemberRow } from './MemberRow'
import '../editor/GearEditor.css'

interface SetEditorProps {
  /** A set without an id is a new one. */
  set: Partial<GearSet>
  /**
   * Gets the id of a newly added set; saving a stored one doesn't call it.
   */
  onCreated: (id: string) => void
  onClose: () => void
}

/**
 * The switch has no default, so under strict type checks a new pricing mode can't be added without
 * its words.
 */
function modeLabel(t: Translate, mode: (typeof pricingModes)[number]): string {
  switch (mode) {
    case 'sum':
      return t('ownedGear.sets.sum', 'Sum of its items')
    case 'fixed':
      return t('ownedGear.sets.fixed', 'Own price')
    case 'percentage_discount':
      return t('ownedGear.sets.discounted', 'Sum with a discount')
  }
}

/** The form of a set: its members, its name and what it costs. */
export function SetEditor({ set: opened, onCreated, onClose }: SetEditorProps) {
  const { t, tPlural, locale } = useTranslation()
  const register = useListedGear()
  // Whether a record is found here decides between changing a set and adding one.
  const stored = useRecord(gearSets, opened.id ?? '')
  // Read once, by the initialiser of the state, so it keeps the facts as they were at opening
  // while edits are saved. Read on each render, it would match the current facts and `close` would
  // never ask.
  const [factsBefore] = useState(() => gearSetFacts(opened.id ?? ''))
  const [asksToPush, setAsksToPush] = useState(false)
  // The stored record goes first, as it has the edits saved since the dialog opened; `opened` is
  // what the caller passed then.
  const source = stored ?? opened
  // The memo keeps the same starting draft until the source itself changes, so a render for
  // another reason doesn't hand `useDraft` a new object.
  const form = useDraft<GearSetDraft>(
    useMemo(() => normalizeSetDraft(source), [source]),
    {
      name: `gearSet:${opened.id ?? ''}`,
      savesItself: Boolean(stored),
      // Gives a message for each field with a fault and false for a field without one. A name of
      // spaces alone counts as missing. An empty discount counts as 0, and both ends are allowed:
      // 0 and 100 pass, -1 and 100.5 don't.
      check: ({ name, items, percentage_discount: discount, ...values }) => {
        // These three share one rule and are turned into entries of the result by field name. An
        // empty amount counts as 0 and passes.
        const amounts = ['set_price_per_day', 'set_price_per_week', 'set_price_per_month'] as const
        const negative = t('ownedGear.negative', 'An amount can’t be below 0.')
        return {
          name: !name.trim() && t('ownedGear.sets.needsName', 'Write the name of the set.'),
          items: !items.length && t('ownedGear.sets.needsItem', 'A set needs at least one item.'),
          percentage_discount:
            ((discount ?? 0) < 0 || (discount ?? 0) > 100) &&
            t('ownedGear.sets.badDiscount', 'A discount is between 0 and 100%.'),
          ...Object.fromEntries(amounts.map((field) => [field, (values[field] ?? 0) < 0 && negative])),
          purchase_price: (values.purchase_price ?? 0) < 0 && negative,
          replacement_value: (values.replacement_value ?? 0) < 0 && negative,
        }
      },
      // A stored set gets only the fields that changed, and no write at all when there are none. A
      // new set needs the whole draft, and its id exists only once it has been added.
      save: (changes, whole) => {
        if (stored) {
          if (Object.keys(changes).length) updateGearSet(stored.id, changes)
        } else onCreated(addGearSet(whole).id)
      },
    },
  )
  const { values, field, set } = form
  const suffix = getCurrencySign(locale)
  // Members refer to items by id, so the rows look them up here. Pricing and the choices below go
  // through the list itself.
  const gear = useMemo(() => new Map(register.map((item) => [item.id, item])), [register])
  // Taken from the draft and not from the stored set, so an item just added leaves the choices at
  // once and a removed one can be offered again.
  const members = new Set(values.items.map(({ owned_gear_id }) => owned_gear_id))
  const choices = register.filter((item) => isOwnedGearThere(item) && !members.has(item.id))
  // Prices the draft, so the slate follows the form before anything is saved. The draft has no id
  // of its own, hence the blank one.
  const price = calculateGearSetPricing({ id: '', ...values }, register)
  // Concerns stored sets alone. While the name is blank or the last member is gone, the dialog's
  // summary says that the set isn't saved.
  const isUnfinished = stored && (!values.name.trim() || !values.items.length)

  // Asks only if the facts changed and at least one project holds the set. A renamed set that is
  // in 2 projects leads to the question; the same set in 0 projects closes straight away.
  const close = () => {
    const isOther = stored && gearSetFacts(stored.id) !== factsBefore
    if (isOther && countProjectsWithSet(stored.id)) setAsksToPush(true)
    else onClose()
  }
  // The push runs before the dialog closes, as the changes it returns are both what the message
  // counts and what the undo is offered for.
  const push = () => {
    const changes = stored ? pushGearSet(stored.id) : []
    onClose()
    offerUndo(
      tPlural('ownedGear.sets.pushed', changes.length, {
        one: '{count} project updated',
        other: '{count} projects updated',
      }),
      changes,
    )
  }
  // The question replaces the form, and either answer closes the whole editor. Declining leaves
  // the projects as they are.
  if (asksToPush) {
    return (
      <ConfirmDialog
        isOpen
        title={t('ownedGear.sets.pushTitle', 'Bring the new name and prices into projects?')}
        message={t(
          'ownedGear.sets.pushText',
          'Gear lists keep what the set was called and cost when it was added.',
        )}
        confirmText={t('ownedGear.sets.push', 'Push to all active projects')}
        cancelText={t('ownedGear.sets.keep', 'Only apply to future projects')}
        onConfirm={push}
        onCancel={onClose}
      />
    )
  }
  // Until a lead is chosen, the first member stands for the set. Removing the lead clears the
  // choice: with members A and B and B as lead, removing B makes A stand for the set. The price
  // slate is left out for a fixed price, whose amounts are typed in the fields above it. The
  // purchase date is cut to its first ten characters, so '2027-01-02T08:00' gives the day field
  // '2027-01-02'.
  return (
    <FormDialog
      form={form}
      className="gear-editor"
      width={720}
      keepsKeyboardClosed={Boolean(stored)}
      title={stored?.name || t('ownedGear.sets.new', 'New set')}
      summary={
        isUnfinished && t('ownedGear.sets.notSaved', 'Not saved — a set needs a name and at least one item')
      }
      onClose={close}
    >
      <div className="main">
        <TextField label={t('ownedGear.name', 'Name')} autoComplete="off" {...field('name')} />
        <TextField label={t('ownedGear.sets.description', 'Description')} {...field('description')} />
        <section className="components">
          <h3>{t('ownedGear.sets.items', 'Items')}</h3>
          {values.items.map((member) => (
            <MemberRow
              key={member.id}
              member={member}
              item={gear.get(member.owned_gear_id)}
              isLead={(values.lead_owned_gear_id ?? values.items[0]?.owned_gear_id) === member.owned_gear_id}
              onLead={() => set({ lead_owned_gear_id: member.owned_gear_id })}
              onQuantity={(quantity) =>
                set(({ items }) => ({
                  items: items.map((other) => (other.id === member.id ? { ...other, quantity } : other)),
                }))
              }
              insuresApart={
                values.insurance_export_as_set
                  ? {
                      isOn: Boolean(member.excluded_from_set_export),
                      // Works on the items the draft holds at that moment and replaces just the
                      // member with this id, as the quantity does, so the other members keep their
                      // values.
                      onChange: (excluded_from_set_export) =>
                        set(({ items }) => ({
                          items: items.map((other) =>
                            other.id === member.id ? { ...other, excluded_from_set_export } : other,
                          ),
                        })),
                    }
                  : undefined
              }
              onRemove={() =>
                set(({ items, lead_owned_gear_id: lead }) => ({
                  items: items.filter(({ id }) => id !== member.id),
                  lead_owned_gear_id: lead === member.owned_gear_id ? null : lead,
                }))
              }
            />
          ))}
          <Combobox
            label={t('ownedGear.sets.addItem', 'Add item')}
            error={field('items').error}
            value={null}
            onChange={(id) => id && set(({ items }) => ({ items: [...items, ...membersOf([id])] }))}
            options={choices.map(({ id, __title, __deviceBrand }) => ({
              value: id,
              label: __title,
              detail: __deviceBrand,
            }))}
          />
        </section>
        {stored && <SetLabel set={stored} />}
        <section className="fields">
          <Select
            label={t('ownedGear.sets.pricing', 'Price')}
            {...field('pricing_mode')}
            options={pricingModes.map((value) => ({ value, label: modeLabel(t, value) }))}
          />
          {values.pricing_mode === 'percentage_discount' && (
            <AmountField
              label={t('ownedGear.sets.discount', 'Discount')}
              suffix="%"
              {...field('percentage_discount')}
            />
          )}
          {values.pricing_mode === 'fixed' && (
            <PeriodAmounts fieldOf={(period) => field(`set_price_per_${period}`)} />
          )}
        </section>
        {price && values.pricing_mode !== 'fixed' && (
          <Slate>
            {(['day', 'week', 'month'] as const).map((period) => (
              <SlateCell
                key={period}
                unit={suffix}
                caption={
                  {
                    day: t('ownedGear.day', 'Day'),
                    week: t('ownedGear.week', 'Week'),
                    month: t('ownedGear.month', 'Month'),
                  }[period]
                }
              >
                {formatAmount(price[period] ?? 0, locale)}
              </SlateCell>
            ))}
          </Slate>
        )}
        <section className="fields">
          <AmountField
            label={t('ownedGear.purchasePrice', 'Purchase price')}
            suffix={suffix}
            {...field('purchase_price')}
          />
          <AmountField
            label={t('ownedGear.replacementValue', 'Replacement value')}
            suffix={suffix}
            {...field('replacement_value')}
          />
          <DayField
            label={t('ownedGear.purchaseDate', 'Purchase date')}
            value={values.purchase_date?.slice(0, 10)}
            onChange={(day) => set({ purchase_date: day || null })}
          />
        </section>
        <ToggleSwitch
          label={t('insurance.asSet', 'One row on lists for the insurer')}
          checked={values.insurance_export_as_set}
          onChange={() => set({ insurance_export_as_set: !values.insurance_export_as_set })}
        />
      </div>
    </FormDialog>
  )
}
