import { compareStates } from '@/data/persistence'
import type { AppState } from '@/types'
import { getAppState, writeAppState } from './appStore'
import { typeOf } from './collections'

/** Puts an imported or restored state in place and hands every record that it changes to saving and sync. */
export function installAppState(state: AppState): void {
  const changes = compareStates(getAppState(), state).flatMap((change) =>
    change.kind === 'record'
      ? [{ type: typeOf(change.key), id: change.id, payload: change.value ?? null }]
      : [],
  )
  writeAppState(() => state, changes)
}
