import { useStore } from 'zustand'
import type { AiFailure } from '@/data/ai'
import { useCurrentUid } from '@/data/auth'
import { preferences } from '@/data/records/preferences'
import { useSingle } from '../records'
import { aiIntegration, aiState } from './aiIntegration'

interface AiView {
  /** While it is off, no screen shows a word of the AI. */
  isOn: boolean
  /** The key of the AI waits for the password. */
  isLocked: boolean
  readsReceipts: boolean
  /** Why the last question got no answer. */
  failure: AiFailure | null
}

/** What screens show of the AI; they read papers with `aiIntegration`. */
export function useAiIntegration(): AiView {
  const { ai } = useSingle(preferences)
  const uid = useCurrentUid()
  const { failure } = useStore(aiState)
  const isOn = ai?.isEnabled === true && uid !== null
  return {
    isOn,
    isLocked: isOn && !aiIntegration.isReady,
    readsReceipts: isOn && ai.readsReceipts,
    failure: isOn ? failure : null,
  }
}
