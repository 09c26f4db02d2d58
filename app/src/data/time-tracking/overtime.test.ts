/*
 * Pins how stored rate rules are read and how overtime conditions travel between a budget,
 * timesheets, contracts and rule files. Several cases chain two steps: conditions are pushed or
 * taken, then compared with the side they came from, so a field that one direction writes and the
 * other reads differently shows up as a difference. Fixtures hold only the fields that a case
 * depends on; the usual figures fill the rest, which is why many expected numbers appear in no
 * input.
 */
import { describe, expect, it } from 'vitest'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import {
  applyConditionsToRateRules,
  applyImportedSettings,
  buildConditionsPushPatch,
  buildOvertimePushPatch,
  buildRateRulesFile,
  compareConditions,
  overtimeSettingsToRateRules,
  parseRateRulesImport,
  rateRulesToOvertimeSettings,
  readBudgetConditions,
  readContractConditions,
  readRateRules,
  readTimesheetConditions,
  takeTimesheetConditions,
  withStandardDay,
} from '.'

const band = (afterHours: number, upToHours: number | null, surchargePercent: number) => ({
  afterHours,
  upToHours,
  surchargePercent,
})
const timesheet = (fields: Partial<TimesheetProject> = {}): TimesheetProject => ({ id: 't', ...fields })
const withTiers = (...overtimeTiersDaily: ReturnType<typeof band>[]) =>
  timesheet({ customAgreementConfig: { overtimeTiersDaily } })

describe('rate rules', () => {
  it.each([
    ['nothing', undefined, 10, [25, 50, 100], null],
    ['flat rules of an older project', { baseHours: 8, overtime_11: 0, vacation: 4 }, 8, [0, 50, 100], null],
    [
      'whole rules',
      { standardDailyHours: 9, overtimeTiers: [band(9, null, 40)], secondDayAfterHours: 14 },
      9,
      [40],
      14,
    ],
  ])('are read from %s', (_, stored, base, surcharges, cap) => {
    const rules = readRateRules(stored)
    expect(rules.standardDailyHours).toBe(base)
    // A stored 0 is a figure and no gap: `overtime_11: 0` stays 0, while the two missing
    // surcharges become 50 and 100.
    expect(rules.overtimeTiers.map(({ surchargePercent }) => surchargePercent)).toEqual(surcharges)
    expect(rules.secondDayAfterHours).toBe(cap)
  })

  it.each([
    [
      'begin with a longer day',
      10,
      [band(10, 11, 25), band(11, null, 50)],
      [band(12, 13, 25), band(13, null, 50)],
    ],
    ['stay where somebody let them begin later', 8, [band(10, null, 25)], [band(10, null, 25)]],
  ])('have steps of overtime that %s', (_, standardDailyHours, overtimeTiers, moved) => {
    const rules = readRateRules({ standardDailyHours, overtimeTiers })
    // Steps move by the change of the day, 12 − 10 = 2, only if the earliest one starts exactly at
    // the old standard day. In the second case it starts at 10 after a day of 8, so it stays.
    expect(withStandardDay(rules, 12)).toEqual({ ...rules, standardDailyHours: 12, overtimeTiers: moved })
    // Identity matters here: for 0 hours the same object comes back, not an equal copy.
    expect(withStandardDay(rules, 0)).toBe(rules)
  })

  it('survive the way through their flat form', () => {
    // The flat names count positions, not clock hours: after a day of 8, `overtime_12` prices the
    // band from 9 to 10.
    const rules = overtimeSettingsToRateRules({ baseHours: 8, overtime_12: 60, night: 30, vacation: 2 })
    expect(rules.overtimeTiers).toEqual([band(8, 9, 25), band(9, 10, 60), band(10, null, 100)])
    // This holds because the rules began flat. The flat form has no mileage, Saturday or weekly
    // hours, so own figures for those would return as defaults.
    expect(overtimeSettingsToRateRules(rateRulesToOvertimeSettings(rules))).toEqual(rules)
  })
})

describe('overtime conditions', () => {
  it.each([
    ['bands in any order', withTiers(band(12, null, 50), band(10, 12, 25)), [25, 50, 50]],
    ['a single band', withTiers(band(10, null, 40)), [40, 40, 40]],
    ['no bands', withTiers(), null],
    ['no rules at all', timesheet(), null],
  ])('come from a timesheet with %s', (_, project, hours) => {
    // Bands are sorted by their start before they are read by position, and the last one stands in
    // for those that are missing: 25 and 50 give 25, 50, 50.
    const read = readTimesheetConditions(project)
    expect(read && [read.hour11, read.hour12, read.hour13]).toEqual(hours)
  })

  it('come from a contract, whatever it calls the last hour', () => {
    const compensation = { overtimeSurcharges: { hour13Plus: 100, hour13: 75 }, secondDayAfterHours: 16 }
    // `hour13Plus` wins over `hour13`, so 100 and not 75; the absent day and the first two
    // surcharges take their usual 10, 25 and 50.
    expect(readContractConditions({ formData: { compensation } })).toEqual({
      baseHours: 10,
      hour11: 25,
      hour12: 50,
      hour13: 100,
      cap: 16,
    })
    expect(readContractConditions({ formData: {} })).toBeNull()
  })

  it('go to timesheets that follow no agreement, and leave the rest of them alone', () => {
    const rules = applyConditionsToRateRules(undefined, { baseHours: 8 })
    // The text `__none__` counts as no agreement, just like a missing id.
    for (const agreementId of [undefined, '__none__']) {
      const project = timesheet({ agreementId, conditions: { flatRate: true } })
      const answer = buildConditionsPushPatch(rules, project)
      expect(answer).toMatchObject({
        skipped: false,
        patch: {
          conditions: { flatRate: true, standardDailyHours: 8, overtimeSurcharge: true, mileageRate: 0.3 },
          customAgreementConfig: {
            overtimeTiersDaily: [band(8, 9, 25), band(9, 10, 50), band(10, null, 100)],
            secondDayAfterHours: null,
            sundaySurchargePercent: 50,
          },
        },
      })
      // The check of `skipped` narrows the union, so that `patch` can be read.
      if (!answer.skipped)
        expect(compareConditions(rules, { ...project, ...answer.patch }).state).toBe('inSync')
    }
    const governed = timesheet({ agreementId: 'tv-ffs-2025' })
    expect(buildOvertimePushPatch(rules, governed)).toEqual({
      skipped: true,
      reason: 'agreement',
      agreementId: 'tv-ffs-2025',
    })
    // The lock outranks the comparison: this timesheet has no bands and would otherwise be
    // divergent.
    expect(compareConditions(rules, governed).state).toBe('agreementLocked')
  })

  it('keep what a timesheet does not know when they are taken from it', () => {
    const mine = { ...readRateRules(null), nightSurchargePercent: 35 }
    const taken = takeTimesheetConditions(mine, withTiers(band(10, 11, 30), band(11, null, 60)))
    // Two bands also fill the third surcharge with 60; the night figure survives because a
    // timesheet's conditions don't include one.
    expect(readBudgetConditions(taken)).toMatchObject({ hour11: 30, hour12: 60, night: 35 })
    expect(takeTimesheetConditions(mine, timesheet())).toBeNull()
  })

  it('count from the standard day by which a timesheet pays', () => {
    const long = timesheet({
      conditions: { standardDailyHours: 10 },
      customAgreementConfig: { standardDailyHours: 12, overtimeTiersDaily: [band(12, null, 25)] },
    })
    // The custom config is asked before the plain conditions, so 12 wins over 10.
    expect(readTimesheetConditions(long)?.baseHours).toBe(12)
  })

  it('have one price for a kilometer, whichever side it is taken from', () => {
    const rules = applyConditionsToRateRules(undefined, { mileage: 0.42 })
    const answer = buildConditionsPushPatch(rules, timesheet())
    // Spreading `false` adds nothing, so a skipped answer would leave the timesheet as it was.
    const sheet = { ...timesheet(), ...(!answer.skipped && answer.patch) }
    expect(compareConditions(rules, sheet).state).toBe('inSync')
    // Missing rules price a kilometer at the default 0.3, which is the only difference from the
    // pushed 0.42.
    expect(compareConditions(undefined, sheet)).toEqual({ state: 'divergent', differences: ['mileage'] })
    expect(takeTimesheetConditions(undefined, sheet)?.mileageRate).toBe(0.42)
    const silent = withTiers(band(10, 11, 25), band(11, 12, 50), band(12, null, 100))
    // A timesheet without a mileage rate counts as 0.3, and taking from it replaces the 0.42 of
    // the rules; otherwise the two would still differ.
    expect(compareConditions(takeTimesheetConditions(rules, silent), silent).state).toBe('inSync')
  })

  it('keep the hour after which a contract begins its surcharges, in both directions', () => {
    const late = {
      standardDailyHours: 8,
      overtimeTiersDaily: [band(10, 11, 30), band(11, 12, 60), band(12, null, 120)],
    }
    const ofContract = timesheet({ customAgreementConfig: late })
    const taken = takeTimesheetConditions(undefined, ofContract)
    expect(taken).toMatchObject({ standardDailyHours: 8, overtimeTiers: late.overtimeTiersDaily })
    const early = withTiers(band(8, 9, 30), band(9, 10, 60), band(10, null, 120))
    // The day of 8 has to be stated. Without it the timesheet would fall back to 10, and
    // `baseHours` would differ instead of `start`.
    const byHand = {
      ...early,
      customAgreementConfig: { ...early.customAgreementConfig, standardDailyHours: 8 },
    }
    // Surcharges and standard day are equal; only the start differs, 10 against 8.
    expect(compareConditions(taken, byHand).differences).toEqual(['start'])
    const answer = buildOvertimePushPatch(taken, byHand)
    expect(!answer.skipped && answer.patch.customAgreementConfig).toMatchObject(late)
  })

  it('take the own bands of an agreement', () => {
    const daily = [band(8, 10, 50), band(10, null, 100)]
    const agreement = { standardDailyHours: 8, overtimeTiers: { daily } }
    // Rebuilding one-hour steps from 8 would price the tenth hour at 100 instead of 50, so the
    // agreement's two-hour band has to come through unchanged.
    expect(takeTimesheetConditions(undefined, timesheet(), agreement)?.overtimeTiers).toEqual(daily)
  })
})

describe('a file of rate rules', () => {
  // The change replaces top-level fields whole, so `settings` given here drops the 9 hours of the
  // built file.
  const file = (change: object) =>
    JSON.stringify({ ...JSON.parse(buildRateRulesFile({ standardDailyHours: 9 })), ...change })

  it.each([
    ['{', 'INVALID_JSON'],
    ['[]', 'INVALID_FORMAT'],
    [file({ format: 'other' }), 'INVALID_FORMAT'],
    [file({ version: 0 }), 'UNSUPPORTED_VERSION'],
    [file({ version: 99 }), 'UNSUPPORTED_VERSION'],
    [file({ settings: [] }), 'MISSING_SETTINGS'],
  ])('is refused when it can not be read: %s', (text, code) => {
    // Given a string, `toThrow` looks for it within the error message.
    expect(() => parseRateRulesImport(text)).toThrow(code)
  })

  it('fills only the fields that it holds', () => {
    const settings = parseRateRulesImport(
      file({ settings: { mileageRate: 0.5, travelDayRules: [{ maxHours: '', dayRatePercent: 80 }] } }),
    )
    const form: Record<string, unknown> = {}
    const set = (key: string, value: unknown) => {
      form[key] = value
    }
    // The result counts the fields that were set; the empty `maxHours` is read as null, a rule
    // without an upper end.
    expect(applyImportedSettings(set, settings)).toBe(2)
    expect(form).toEqual({ mileageRate: 0.5, travelDayRules: [{ maxHours: null, dayRatePercent: 80 }] })
    expect(parseRateRulesImport(file({})).standardDailyHours).toBe(9)
  })
})
