import type { AppState } from '../../src/types'
import { landingState } from './landingState'

/** Something of everything that a tour shows. */
export function tourState(language: string): Partial<AppState> {
  const state = landingState(language)
  const { categories } = state.projects?.[0] ?? {}
  return {
    ...state,
    templates: [{ id: 'interview', name: 'Interview, two cameras', ...(categories && { categories }) }],
  }
}
