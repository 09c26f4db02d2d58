/*
 * Compares what a project tells the rules now with what it told them last, and collects the ids of
 * the rules that the changed facts concern. The last fingerprints live in a map outside the hook,
 * so a change made while the hook was unmounted is still noticed later. Apart from that, the hash
 * of the user's rules is compared with the one kept in the project, and dismissing stores the
 * current one there.
 */
import { useCallback, useEffect, useMemo, useState } from 'react'
import {
  type AutoGearRule,
  buildProjectContext,
  type ContextFingerprint,
  changedFacts,
  concernsRule,
  fingerprintContext,
} from '@/data/auto-gear'
import { isRecord } from '@/shared/utils/plain'
import type { DeviceCatalog, Project } from '@/types'

interface StaleRulesOptions {
  activeProject: Project | undefined
  onUpdateProject?: (update: (project: Project) => Project) => void
  deviceCatalog: DeviceCatalog | null
  effectiveRules: readonly AutoGearRule[]
  currentGlobalHash: string
  globalHardwareDefaults?: unknown
}

/** What the rules saw of each project last, in this session: the screen may have been left meanwhile. */
const seen = new Map<string, ContextFingerprint>()

/** Tells which rules may ask for other gear since the project changed, and whether the user's rules did. */
export function useAutoGearStaleRules({
  activeProject,
  onUpdateProject,
  deviceCatalog,
  effectiveRules,
  currentGlobalHash,
  globalHardwareDefaults,
}: StaleRulesOptions) {
  const [staleRuleIds, setStaleRuleIds] = useState<readonly string[]>([])
  const projectId = activeProject?.id
  const meta = isRecord(activeProject?.autoGearMeta) ? activeProject.autoGearMeta : undefined
  // Only a string counts later on, so a project that has no hash yet reports no global changes.
  const lastSeen = meta?.lastSeenGlobalRulesHash

  // Stays undefined until project and catalogue are both there, and the effect then leaves the map
  // alone, so loading does not look like a change.
  const fingerprint = useMemo(
    () =>
      activeProject && deviceCatalog
        ? fingerprintContext(
            buildProjectContext(activeProject, deviceCatalog, 'merged', { globalHardwareDefaults }),
          )
        : undefined,
    [activeProject, deviceCatalog, globalHardwareDefaults],
  )
  useEffect(() => {
    if (!projectId || !fingerprint) return
    // At the first sight of a project there is nothing to compare with, and no rule is marked.
    const before = seen.get(projectId)
    // Stored before the comparison, so the next run starts from this state and does not report the
    // same change again.
    seen.set(projectId, fingerprint)
    const changed = before && changedFacts(before, fingerprint)
    if (changed?.size)
      setStaleRuleIds(effectiveRules.filter((rule) => concernsRule(rule, changed)).map(({ id }) => id))
  }, [projectId, fingerprint, effectiveRules])

  const dismissGlobalChanges = useCallback(() => {
    if (!projectId) return
    // Builds on the project handed to the update, not on the rendered one, and keeps the other
    // fields of the meta record. Spreading false, when there is no record, adds nothing.
    onUpdateProject?.((project) => ({
      ...project,
      autoGearMeta: {
        ...(isRecord(project.autoGearMeta) && project.autoGearMeta),
        lastSeenGlobalRulesHash: currentGlobalHash,
      },
    }))
  }, [projectId, onUpdateProject, currentGlobalHash])

  const dismissStaleWarning = useCallback(() => {
    setStaleRuleIds([])
    if (projectId && fingerprint) seen.set(projectId, fingerprint)
  }, [projectId, fingerprint])

  return {
    staleRuleIds,
    setStaleRuleIds,
    hasGlobalChanges: typeof lastSeen === 'string' && lastSeen !== currentGlobalHash,
    dismissGlobalChanges,
    dismissStaleWarning,
  }
}
