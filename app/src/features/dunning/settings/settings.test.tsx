/*
 * Runs the settings model against a plain object in place of the stored profile and follows three
 * edits: a stage day, the base rate and a mail template.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { ProfileFinancials } from '@/data/companies'
import { useDunningSettingsModel } from './useDunningSettingsModel'

it('warns of stages in a wrong order and saves them, and forgets a mistyped rate whole', () => {
  let values: Partial<ProfileFinancials> = {}
  const onChange = (patch: Partial<ProfileFinancials>) => {
    values = { ...values, ...patch }
  }
  const { result, rerender } = renderHook(() => useDunningSettingsModel({ values, onChange }))
  // The values are no React state, so the hook has to be rendered again to see a patch. Each edit
  // takes result.current afresh, as older callbacks still hold the older history.
  const edit = (change: (model: typeof result.current) => void) => {
    act(() => change(result.current))
    rerender()
  }
  edit((model) => model.changeStageField(1, 'daysAfterDue', 5))
  expect(values.dunningStageFees?.[1]?.daysAfterDue).toBe(5)
  expect(result.current.warnings.map(Boolean)).toEqual([false, true, false, false])

  edit((model) => model.commitCurrentRate(2.27, '2026-01-01'))
  edit((model) => model.commitCurrentRate(12.7, '2026-07-01'))
  expect(values.basiszinssatzHistory).toHaveLength(2)
  // Deleting the newest rate must bring back the one before it, 2.27, as the current rate.
  edit((model) => model.removeHistory({ rate: 12.7, effectiveFrom: '2026-07-01' }))
  expect(values).toMatchObject({ basiszinssatzCurrent: 2.27, basiszinssatzAsOf: '2026-01-01' })

  // A subject of blanks alone is no text, so the stage counts as having no template.
  const empty = { id: 't', stageIndex: 1, subject: { de: ' ' }, body: {} }
  edit((model) => model.submitTemplate(empty))
  expect(result.current.hasTemplate(1)).toBe(false)
})
