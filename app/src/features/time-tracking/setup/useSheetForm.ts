import { useMemo, useState } from 'react'
import { knownOwnName } from '@/core/companies'
import { addRecord, inOneStep, updateRecord, useRecords } from '@/core/records'
import {
  addSheet,
  agreementFor,
  fieldsOfSheet,
  newRateOf,
  newSheet,
  noAgreement,
  type SheetFields,
  useOwnRegion,
} from '@/core/time-tracking'
import { merge } from '@/data/changes'
import { type Agreement, customAgreements } from '@/data/records/customAgreements'
import {
  type TimesheetConditions,
  type TimesheetProject,
  timesheetProjects,
} from '@/data/records/timesheetProjects'
import {
  agreementFieldsOf,
  defaultRateRules,
  earlierRatesUntil,
  hasOtherRate,
  placeOfRegion,
  resolveAgreement,
  rulesOfAgreement,
  rulesOfSheet,
  type SheetSettings,
} from '@/data/time-tracking'
import { useRateRulesForm } from '@/shared/components/rate-rules'
import { differenceOf } from '@/shared/utils/difference'

/** Older timesheets lack rules that a form shows as usual ones. What is changed of these needs the others beside it. */
function withRulesOf(opened: SheetFields, sheet: TimesheetProject): TimesheetProject {
  const { conditions, customAgreementConfig: config } = opened
  return {
    ...sheet,
    conditions: { ...conditions, ...sheet.conditions },
    ...(config && { customAgreementConfig: { ...config, ...sheet.customAgreementConfig } }),
  }
}

/** The conditions of one engagement as somebody edits them; nothing is stored before `save`. */
export function useSheetForm(sheet: TimesheetProject | null) {
  const ownRegion = useOwnRegion()
  const [form, setForm] = useState<SheetFields>(() => sheet ?? newSheet(ownRegion, knownOwnName()))
  const agreements = useRecords(customAgreements)
  const ownAgreement: Agreement | undefined = agreements.find(({ id }) => id === form.agreementId)
  const { customAgreementConfig } = form
  // Other fields of the form don't begin the rules anew.
  const stored = useMemo(() => {
    const conditions = sheet?.conditions
    const own = ownAgreement && { ...rulesOfAgreement(ownAgreement), ...rulesOfConditions(conditions) }
    return own ?? rulesOfSheet({ customAgreementConfig, conditions })
  }, [ownAgreement, customAgreementConfig, sheet])
  const rules = useRateRulesForm({ isOpen: true, rateRules: stored, onSave: () => {} })

  const set = (fields: Partial<SheetFields>) => setForm((current) => ({ ...current, ...fields }))
  const setConditions = (fields: TimesheetConditions) =>
    setForm((current) => ({ ...current, conditions: { ...current.conditions, ...fields } }))
  const setRate = (fields: NonNullable<SheetFields['rate']>) =>
    setForm((current) => ({ ...current, rate: { ...current.rate, ...fields } }))
  const setRegion = (region: string) => {
    const { country, holidayState } = placeOfRegion(region)
    set({ country, ...(country !== form.country && { agreementId: agreementFor(country) }) })
    setConditions({ holidayState })
  }
  /**
   * Takes over what a template or a file says; the rest stays. A file may come from a colleague: it is no reason to bear
   * their name, and an agreement that only they have is known by its rules alone.
   */
  const apply = (settings: SheetSettings) =>
    setForm((current) => ({
      ...current,
      ...settings,
      crewMemberName: current.crewMemberName || settings.crewMemberName,
      ...(settings.agreementId && !resolveAgreement(settings, agreements) && { agreementId: noAgreement }),
      conditions: { ...current.conditions, ...settings.conditions },
    }))

  // Who is paid by the week already goes on as before.
  const rate = sheet?.rate?.type === 'weekly' ? form.rate : newRateOf(form)
  const fields = fieldsOfSheet({ ...form, rate }, rules.form)
  const [opened] = useState(fields)

  /** Whether somebody has changed the rate here, so that it has to be known from which day on it holds. */
  const isOtherRate = !!sheet && hasOtherRate(opened, fields)

  /** Saves the form. Days before `rateFrom` keep the rate that they had. */
  const save = (rateFrom?: string | null): string => {
    let id = sheet?.id ?? ''
    inOneStep(() => {
      if (ownAgreement) updateRecord(customAgreements, ownAgreement.id, agreementFieldsOf(rules.form))
      // What another window or device has changed since the form was opened stays.
      const changes = differenceOf(opened, fields)
      if (id) {
        updateRecord(timesheetProjects, id, (current) => {
          if (!changes) return current
          const changed = merge(withRulesOf(opened, current), changes)
          return rateFrom ? { ...changed, earlierRates: earlierRatesUntil(current, rateFrom) } : changed
        })
      } else ({ id } = addSheet(fields))
    })
    return id
  }
  /** Gives the typed rules a name, so that other timesheets can follow them. */
  const keepAsAgreement = (name: string) => {
    const { id } = addRecord(customAgreements, {
      ...agreementFieldsOf(rules.form),
      name,
      country: form.country,
    })
    set({ agreementId: id })
  }
  return {
    isNew: !sheet,
    form,
    rate,
    rules,
    agreements,
    ownAgreement,
    set,
    setConditions,
    setRate,
    setRegion,
    apply,
    isOtherRate,
    save,
    keepAsAgreement,
  }
}

function rulesOfConditions({
  offDayRatePercent = defaultRateRules.offDayRatePercent,
  mileageRate = defaultRateRules.mileageRate,
  vacationEntitlement = defaultRateRules.vacationEntitlement,
  travelDayRules = [...defaultRateRules.travelDayRules],
}: TimesheetConditions = {}) {
  return { offDayRatePercent, mileageRate, vacationEntitlement, travelDayRules }
}

export type SheetForm = ReturnType<typeof useSheetForm>
