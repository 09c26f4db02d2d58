/*
 * Shows the dialog in which a sub-rental is added or edited one step at a time, with a rail of
 * steps and a running total beside it. The values live in one draft, which begins from the stored
 * record or, without one, from the given rental. The steps read and change that draft, and the
 * faults found in it decide where Enter leads and which step a submit turns to. Saving runs
 * through the draft's save callback, which hands over either the changes or the whole record.
 */
import { useCallback, useEffect, useMemo, useRef } from 'react'
import { findContact, getContacts } from '@/core/contacts'
import { useRecord } from '@/core/records'
import { saveSubrental } from '@/core/rental'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { parseAddressText, rentalDiscountOf } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { EnterLeadsOn, FormDialog } from '@/shared/components'
import { useRentalsOnQuotes } from '@/shared/hooks/device/useRentalsOnQuotes'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { formatDateSpan } from '@/shared/utils/dates'
import { nameOfSubrental } from '../words'
import { GearStep } from './GearStep'
import { HandoverStep } from './HandoverStep'
import type { LinesEdit } from './lineEdits'
import { PeriodStep } from './PeriodStep'
import { PriceStep } from './PriceStep'
import { RenterStep } from './RenterStep'
import { SubrentalStepNav, SubrentalStepRail } from './SubrentalStepRail'
import { faultsOf, fieldsWithFaults } from './steps'
import { fieldsOf, type SubrentalValues, valuesOf } from './subrentalValues'
import { TotalsAside } from './TotalsAside'
import { useSubrentalFormSteps } from './useSubrentalFormSteps'
import './SubrentalForm.css'

interface SubrentalFormProps {
  /** The sub-rental to begin with: with an id, the stored one is edited. Has to stay the same object. */
  rental: Omit<RentalTransaction, 'id'> & { id?: string }
  /** Opened from a list of what goes out. */
  startsWithGear?: boolean
  /** The form begins with what a copy or a file says: what was typed into an empty one doesn't belong to it. */
  isFilled?: boolean
  /** Opened to lend a device: the form is headed by that. */
  isLent?: boolean
  /**
   * Gets the new id once a sub-rental without a stored record is saved. Saving a stored one
   * doesn't call it.
   */
  onNew: (id: string) => void
  onClose: () => void
  /** Leads back to the page that asked for the form, where it is given up. */
  leavePage?: () => void
}

/**
 * The index of the gear step in subrentalFormSteps. It has to change along with the order there,
 * or the form opens on another step.
 */
const gearStep = 1

/** Adds or edits a sub-rental: steps on the left, what it costs on the right. */
export default function SubrentalForm({
  rental,
  startsWithGear = false,
  isFilled = false,
  isLent = false,
  onNew,
  onClose,
  leavePage,
}: SubrentalFormProps) {
  const { t, tPlural } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const stored = useRecord(rentalTransactions, rental.id ?? '')
  const readOnQuotes = useRentalsOnQuotes()
  // Null for a new sub-rental and for one without a sale on a quote. PriceStep and TotalsAside
  // both get this same value.
  const sold = (stored && readOnQuotes(stored)?.sold) ?? null
  // The stored record wins over the prop. The memo keeps the same object until one of the two
  // changes; a rental built anew with each render would defeat it.
  const record = useMemo((): SubrentalValues => valuesOf(stored ?? rental), [stored, rental])
  const form = useDraft(record, {
    name: isFilled ? null : 'subrental',
    fieldsOf,
    check: (values) => faultsOf(values, t),
    save: (changes, whole) => {
      // The contact is put together from the form's current values, not from the changes, so it is
      // whole even if just the phone number was edited. Without keepsContact it is null.
      const { keepsContact, renter_name: name = '', renter_email: email = '' } = form.values
      const { renter_contact: phone = '', renter_vat_id: vat_id = '', renter_address } = form.values
      const contact = keepsContact
        ? { name, email, phone, vat_id, ...parseAddressText(renter_address) }
        : null
      // A stored sub-rental gets just the changed fields, a new one all of them. The result tells
      // the draft whether saving worked.
      const saved = saveSubrental({ id: stored?.id, fields: stored ? changes : whole, contact })
      if (saved && !stored) onNew(saved.id)
      return !!saved
    },
  })
  const { values } = form
  // Worked out from the current values with each render, apart from the faults the draft reports
  // in form.faults. So it also holds what is lacking in steps further on.
  const outstanding = fieldsWithFaults(faultsOf(values, t))
  const steps = useSubrentalFormSteps({
    validationErrors: fieldsWithFaults(form.faults),
    outstandingErrors: outstanding,
    initialIndex: startsWithGear || (isPhone && stored) ? gearStep : 0,
  })
  const { set } = form
  // The effect has no dependencies, so it puts the newest set here after each render. That lets
  // editLines stay the same function for good and still never call an outdated set.
  const latest = useRef(set)
  useEffect(() => {
    latest.current = set
  })
  const editLines = useCallback((edit: LinesEdit) => latest.current((current) => edit(current)), [])
  /** Enter leads on to what a later step still lacks. Nobody has been there yet: it is no fault. */
  const leadOn = () => {
    // The steps up to and including the active one. On the gear step these are renter and gear: if
    // a name is missing, the result is false and nothing moves; if just the dates are missing, the
    // form goes on to the period.
    const passed = steps.steps.slice(0, steps.activeIndex + 1)
    const isMissingSoFar = passed.some(({ errorFields }) =>
      errorFields.some((field) => outstanding.includes(field)),
    )
    return !isMissingSoFar && steps.goToFirstError(outstanding)
  }
  // A lent device heads the form by the name of the first line. If that line has no name, the
  // title is chosen as for other sub-rentals.
  const { items = [], start_date, end_date, pickup_location } = values
  const lentName = isLent && items[0]?.name
  // Functions rather than elements, so that just the active step is built.
  const content = {
    // Whoever begins anew has no renter before.
    renter: () => <RenterStep key={String(form.isRestored)} form={form} />,
    gear: () => (
      <GearStep
        values={values}
        onEdit={editLines}
        discount={rentalDiscountOf(findContact(values.contact_id), getContacts())}
        error={form.field('items').error}
        onDone={steps.next}
      />
    ),
    period: () => <PeriodStep form={form} />,
    handover: () => <HandoverStep form={form} />,
    price: () => <PriceStep form={form} sold={sold} />,
  }
  return (
    <FormDialog
      className="subrental-form"
      width={1196}
      keepsKeyboardClosed
      form={{
        ...form,
        // Replaces the submit of the spread form, so it has to come after the spread. It turns to
        // the first step with a fault and then submits all the same, as the draft's own submit
        // gives the result.
        submit: () => {
          if (outstanding.length) steps.goToFirstError(outstanding)
          return form.submit()
        },
      }}
      title={
        lentName
          ? t('subrentals.lend', 'Lend {name}', { name: lentName })
          : stored || values.renter_name
            ? nameOfSubrental(t, values)
            : t('subrentals.new', 'New sub-rental')
      }
      action={isLent ? undefined : t('subrentals.save', 'Save sub-rental')}
      summary={!stored && t('subrentals.form.noteFollows', 'The delivery note comes after saving.')}
      onClose={onClose}
      leavePage={leavePage}
    >
      <div className="frame">
        <SubrentalStepRail
          {...steps}
          onGoTo={steps.goTo}
          facts={{
            renter: values.renter_name ?? '',
            gear: items.length
              ? tPlural('subrentals.price.lines', items.length, {
                  one: '{count} line',
                  other: '{count} lines',
                })
              : '',
            period: start_date && end_date ? formatDateSpan(start_date, end_date) : '',
            handover: pickup_location ?? '',
          }}
        />
        <div className="step">
          <EnterLeadsOn className="content" onEnter={leadOn}>
            {content[steps.activeStepId]()}
          </EnterLeadsOn>
          <SubrentalStepNav
            isFirst={steps.isFirst}
            isLast={steps.isLast}
            onBack={steps.back}
            onNext={steps.next}
          />
        </div>
        <TotalsAside values={values} sold={sold} />
      </div>
    </FormDialog>
  )
}
