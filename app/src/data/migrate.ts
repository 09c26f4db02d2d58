import { reportError } from '@/shared/services/logger'
import { isRecord } from '@/shared/utils/plain'
import type { AppState } from '@/types'
import { completeState, createEmptyState } from './createEmptyState'
import { migrations, STORAGE_VERSION } from './migrations'
import { normalizePayload, validatePayload } from './normalize'
import { entityRegistry } from './sync'

export { createEmptyState } from './createEmptyState'
export { STORAGE_VERSION } from './migrations'

const source = 'migrate.migratePayload'

/**
 * A collection of the wrong type would break every screen. An empty one takes its place, and what was there
 * is kept beside it for whoever has to rescue it.
 */
function setAsideUnreadable(state: AppState): AppState {
  const next = { ...state }
  for (const { stateKey, shape } of entityRegistry) {
    const value = stateKey && state[stateKey]
    if (!value || (shape === 'list' ? Array.isArray(value) : isRecord(value))) continue
    next[`_invalid_${stateKey}`] = value
    delete next[stateKey]
  }
  return next
}

/**
 * Brings stored data of any age to the current schema. The result shares what did not change with the input,
 * which is never written to.
 */
export function migratePayload(stored: unknown): AppState {
  if (!isRecord(stored)) return createEmptyState()
  let state = stored as AppState
  const from = Number(stored.version ?? 0) || 0
  for (const { version, migrate } of migrations) if (from < version) state = { ...state, ...migrate(state) }

  state = completeState(state)
  const { valid, errors } = validatePayload(state)
  if (!valid) {
    reportError({ message: `Unreadable parts of the data were set aside: ${errors.join('; ')}`, source })
    state = completeState(setAsideUnreadable(state))
  }
  state = normalizePayload(state)
  return state.version === STORAGE_VERSION ? state : { ...state, version: STORAGE_VERSION }
}
