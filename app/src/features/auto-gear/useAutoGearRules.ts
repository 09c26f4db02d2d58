import { useEffect, useMemo } from 'react'
import { useStore } from 'zustand'
import { useAppState } from '@/core/state'
import { type AutoGearRule, normalizeRules } from '@/data/auto-gear'
import { globalRules } from '@/data/auto-gear/services/globalRulesStore'

export interface EffectiveRules {
  rules: readonly AutoGearRule[]
  /** Whether the project has rules of its own in place of the user's. */
  isOwn: boolean
  isLoaded: boolean
}

export function useGlobalRules() {
  const state = useStore(globalRules.store)
  useEffect(() => void globalRules.ensureLoaded(), [])
  return state
}

/** The rules that count in a project. */
export function useAutoGearRules(projectId: string | undefined): EffectiveRules {
  const { value, isLoaded } = useGlobalRules()
  const stored = useAppState(({ projects }) => projects.find(({ id }) => id === projectId)?.autoGearRules)
  const own = useMemo(() => normalizeRules(stored), [stored])
  return own.length ? { rules: own, isOwn: true, isLoaded: true } : { rules: value, isOwn: false, isLoaded }
}
