import type { AppState } from '../../src/types'
import { landingState } from './landingState'

/** Something of everything that a tour shows. */
export const tourState = (language: string): Partial<AppState> => landingState(language)
