/*
 * Checks the outer shape of the app state and prepares a mended copy of it. Each defect adds a
 * finding with the wording for the plan and for the log, and the same step puts an empty default
 * into a shallow copy, so the state passed in is not written to. What stands inside a list is not
 * looked at: an array counts as sound whatever it holds.
 */
import { isRecord } from '@/shared/utils/plain'
import type { AppState } from '@/types'
import type { Examination, Finding } from './examination'

const collections = ['projects', 'templates', 'contacts', 'ownedGear']

export function examineStructure(state: AppState): Examination {
  const findings: Finding[] = []
  const repaired: AppState = { ...state }
  const report = (issue: string, plan: string) =>
    findings.push({ issue, repair: `Initialize ${plan}`, log: `Initialized ${plan}` })

  for (const key of collections) {
    if (Array.isArray(state[key])) continue
    // A missing list is reported as "undefined" here, and null as "object".
    report(`${key} is not an array (found: ${typeof state[key]})`, `${key} as empty array`)
    repaired[key] = []
  }

  if (!isRecord(state.deviceLibrary)) {
    findings.push({
      issue: 'deviceLibrary is not an object',
      repair: 'Initialize deviceLibrary with empty items array',
      log: 'Initialized deviceLibrary as object with empty items array',
    })
    repaired.deviceLibrary = { items: [], favoriteIds: [] }
  } else if (!Array.isArray(state.deviceLibrary.items)) {
    report('deviceLibrary.items is not an array', 'deviceLibrary.items as empty array')
    repaired.deviceLibrary = { ...(state.deviceLibrary as object), items: [] }
  }

  if (!isRecord(state.history)) {
    findings.push({
      issue: 'history is not an object',
      repair: 'Initialize history with empty items and categories arrays',
      log: 'Initialized history with empty items and categories',
    })
    repaired.history = { items: [], categories: [] }
  } else {
    for (const key of ['items', 'categories']) {
      if (Array.isArray(state.history[key])) continue
      report(`history.${key} is not an array`, `history.${key} as empty array`)
      // Spreads the repaired history, not that of the state: with both lists broken, the second
      // round would otherwise bring the first broken one back.
      repaired.history = { ...repaired.history, [key]: [] }
    }
  }
  // Without a finding the caller gets back the very object it passed.
  return { findings, repaired: findings.length ? repaired : state }
}
