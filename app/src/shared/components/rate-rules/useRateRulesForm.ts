import { useState } from 'react'
import type { OvertimeTier, TravelDayRule } from '@/data/records/timesheetProjects'
import { type RateRules, readRateRules, withStandardDay } from '@/data/time-tracking'

interface FormOptions {
  isOpen: boolean
  rateRules: unknown
  onSave: (rateRules: RateRules) => void
}

/** The rules as somebody edits them; nothing is stored before `handleSubmit`. */
export function useRateRulesForm({ isOpen, rateRules, onSave }: FormOptions) {
  const [opened, setOpened] = useState({ isOpen, rateRules })
  const [form, setForm] = useState(() => readRateRules(rateRules))
  if (opened.isOpen !== isOpen || (isOpen && opened.rateRules !== rateRules)) {
    setOpened({ isOpen, rateRules })
    if (isOpen) setForm(readRateRules(rateRules))
  }
  const setField = <Key extends keyof RateRules>(key: Key, value: RateRules[Key]) =>
    setForm((current) =>
      key === 'standardDailyHours' ? withStandardDay(current, Number(value)) : { ...current, [key]: value },
    )
  const changeTiers = (edit: (tiers: readonly OvertimeTier[]) => OvertimeTier[]) =>
    setForm((current) => ({ ...current, overtimeTiers: edit(current.overtimeTiers) }))
  const changeTravel = (edit: (rules: readonly TravelDayRule[]) => TravelDayRule[]) =>
    setForm((current) => ({ ...current, travelDayRules: edit(current.travelDayRules) }))
  const withField = <Row>(rows: readonly Row[], index: number, field: keyof Row, value: Row[keyof Row]) =>
    rows.map((row, place) => (place === index ? { ...row, [field]: value } : row))

  return {
    form,
    isChanged: JSON.stringify(form) !== JSON.stringify(readRateRules(rateRules)),
    setField,
    replace: setForm,
    addTier: () =>
      changeTiers((tiers) => [...tiers, { afterHours: 0, upToHours: null, surchargePercent: 25 }]),
    updateTier: <Key extends keyof OvertimeTier>(index: number, field: Key, value: OvertimeTier[Key]) =>
      changeTiers((tiers) => withField(tiers, index, field, value)),
    removeTier: (index: number) => changeTiers((tiers) => tiers.filter((_, place) => place !== index)),
    addTravelRule: () => changeTravel((rules) => [...rules, { maxHours: null, dayRatePercent: 100 }]),
    updateTravelRule: <Key extends keyof TravelDayRule>(
      index: number,
      field: Key,
      value: TravelDayRule[Key],
    ) => changeTravel((rules) => withField(rules, index, field, value)),
    removeTravelRule: (index: number) => changeTravel((rules) => rules.filter((_, place) => place !== index)),
    handleSubmit: () => onSave(form),
  }
}

export type RateRulesForm = ReturnType<typeof useRateRulesForm>
