import { getAppState, replaceAppState } from '@/core/state'

/** Puts the saved state in place; until then nothing may be saved. */
export function loadAppState(): void {
  replaceAppState(getAppState())
}
