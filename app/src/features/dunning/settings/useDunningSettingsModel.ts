/*
 * Reads the stored financial settings into a shape the cards can use, and turns each edit back
 * into a patch. The config is derived from the values and never changed in place, so an edit shows
 * once the caller passes new values in. Callbacks build on the config of their render; two edits
 * made from the same render would both start from the same state. The one thing kept here is which
 * stage has its mail open.
 */
import { useCallback, useMemo, useState } from 'react'
import { normalizeProfileFinancials, type ProfileFinancials } from '@/data/companies'
import { feeOf, hasText, type MahnungTemplate, templateOf } from '@/data/dunning'
import { useTranslation } from '@/i18n'

/**
 * Null for the day means that the stage has no fee entry; its fee is null then too.
 */
export interface DunningStage {
  name: string
  isOptional: boolean
  daysAfterDue: number | null
  fee: number | null
}

type Rate = ProfileFinancials['basiszinssatzHistory'][number]

/**
 * ISO days sort correctly as text. Oldest first is relied on: removeHistory takes the last entry
 * as the newest, and the card reverses the list.
 */
const byDay = (rates: readonly Rate[]) =>
  rates.toSorted((one, other) => one.effectiveFrom.localeCompare(other.effectiveFrom))

/** A day has one rate: the later entry replaces the earlier one. */
const withRate = (history: readonly Rate[], rate: Rate) =>
  byDay([...history.filter(({ effectiveFrom }) => effectiveFrom !== rate.effectiveFrom), rate])

/**
 * Joins what is stored apart: the names decide how many stages there are, the optional marks match
 * by position, and the fees are looked up by stage index. What is lacking becomes false or null.
 */
function readConfig(values: unknown) {
  const financials = normalizeProfileFinancials(values)
  const { dunningStageNames, dunningStageOptional, dunningStageFees } = financials
  const stages = dunningStageNames.map((name, index): DunningStage => {
    const fee = feeOf(dunningStageFees, index)
    return {
      name,
      isOptional: dunningStageOptional[index] ?? false,
      daysAfterDue: fee?.daysAfterDue ?? null,
      fee: fee?.defaultMahngebuehr ?? null,
    }
  })
  return {
    stages,
    currentRate: financials.basiszinssatzCurrent,
    asOf: financials.basiszinssatzAsOf,
    history: byDay(financials.basiszinssatzHistory),
    templates: financials.mahnungenTemplates as readonly MahnungTemplate[],
    hasFlatFee: financials.verzugspauschaleEnabledForB2B,
  }
}

interface Model {
  /** The financial settings as they are stored. */
  values: unknown
  onChange: (patch: Partial<ProfileFinancials>) => void
}

/** Turns each edit of the dunning settings into a patch of the financial settings. It stores nothing itself. */
export function useDunningSettingsModel({ values, onChange }: Model) {
  const { t } = useTranslation()
  const config = useMemo(() => readConfig(values), [values])
  const { stages, history, templates } = config
  /** Warnings by stage; they never keep anybody from saving. */
  const warnings = useMemo(
    () =>
      stages.map(({ daysAfterDue }, index) => {
        // Equal days warn as well. With days 14 and 5 the warning sits at index 1 and speaks of
        // stage 2. The first stage has none before it, and a neighbour without a day is not
        // compared, nor is the search carried further back.
        const before = stages[index - 1]?.daysAfterDue ?? null
        return before !== null && daysAfterDue !== null && daysAfterDue <= before
          ? t(
              'dunning.settings.tooEarly',
              'Stage {stage}: days-after-due should be later than the previous stage',
              { stage: index + 1 },
            )
          : null
      }),
    [stages, t],
  )
  const [editingStageIndex, setEditingStageIndex] = useState<number | null>(null)

  // Current rate, its day and the history go out in one patch, so they can't disagree.
  const commitCurrentRate = useCallback(
    (rate: number, asOf: string) =>
      onChange({
        basiszinssatzCurrent: rate,
        basiszinssatzAsOf: asOf,
        basiszinssatzHistory: withRate(history, { rate, effectiveFrom: asOf }),
      }),
    [history, onChange],
  )
  // Leaves the current rate alone, so it is meant for days before it.
  const addHistory = useCallback(
    (entry: Rate) => onChange({ basiszinssatzHistory: withRate(history, entry) }),
    [history, onChange],
  )
  // The newest rate left becomes the current one, whichever was removed. With 2.27 from January
  // and 12.7 from July, deleting July brings back 2.27; deleting the last one sets rate and day to
  // null.
  const removeHistory = useCallback(
    ({ effectiveFrom }: Rate) => {
      const left = history.filter((entry) => entry.effectiveFrom !== effectiveFrom)
      const last = left.at(-1)
      // Or a slip that was deleted would still count for the time before all others.
      onChange({
        basiszinssatzHistory: left,
        basiszinssatzCurrent: last?.rate ?? null,
        basiszinssatzAsOf: last?.effectiveFrom ?? null,
      })
    },
    [history, onChange],
  )
  // Names, marks and fees are all written again from the changed stages. Days of 7, null and 21
  // leave fee entries for stages 0 and 2: each carries its own stageIndex, so a gap moves none of
  // the others. A day without a fee is stored with a fee of 0.
  const changeStageField = useCallback(
    <Field extends keyof DunningStage>(index: number, field: Field, value: DunningStage[Field]) => {
      const next = stages.map((stage, place) => (place === index ? { ...stage, [field]: value } : stage))
      onChange({
        dunningStageNames: next.map(({ name }) => name),
        dunningStageOptional: next.map(({ isOptional }) => isOptional),
        // A stage without a day is due at once, so an empty field keeps none.
        dunningStageFees: next.flatMap(({ daysAfterDue, fee }, stageIndex) =>
          daysAfterDue === null ? [] : [{ stageIndex, daysAfterDue, defaultMahngebuehr: fee ?? 0 }],
        ),
      })
    },
    [stages, onChange],
  )
  const toggleVerzugspauschale = useCallback(
    (isOn: boolean) => onChange({ verzugspauschaleEnabledForB2B: isOn }),
    [onChange],
  )
  // A stage has one template: the old one is dropped by its stage index, not by its id, and the
  // new one is added at the end.
  const submitTemplate = useCallback(
    (template: MahnungTemplate) =>
      onChange({
        mahnungenTemplates: [
          ...templates.filter(({ stageIndex }) => stageIndex !== template.stageIndex),
          template,
        ],
      }),
    [templates, onChange],
  )
  // An entry may exist and still hold no text, so being in the list is not enough.
  const hasTemplate = useCallback((index: number) => hasText(templateOf(templates, index)), [templates])
  return {
    config,
    warnings,
    commitCurrentRate,
    addHistory,
    removeHistory,
    changeStageField,
    toggleVerzugspauschale,
    submitTemplate,
    hasTemplate,
    editingStageIndex,
    openTemplate: setEditingStageIndex,
    closeTemplate: useCallback(() => setEditingStageIndex(null), []),
  }
}

/**
 * Taken from what the hook returns, so the cards and the dialog follow its changes without a
 * second declaration.
 */
export type DunningSettingsModel = ReturnType<typeof useDunningSettingsModel>
