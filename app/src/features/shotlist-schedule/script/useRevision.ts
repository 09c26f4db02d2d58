import { useEffect, useState } from 'react'
import { compareScriptInSlices, useScenes } from '@/core/preproduction'
import type { ParsedScript, ScriptRevision } from '@/data/preproduction/script'

/** What a script changes in the scenes that are there; null until they are compared. */
export function useRevision(
  projectId: string,
  episodeId: string | null,
  script: ParsedScript | undefined,
): ScriptRevision | null {
  const [known, setKnown] = useState<{ script: ParsedScript; revision: ScriptRevision } | null>(null)
  const there = useScenes(projectId)
  // biome-ignore lint/correctness/useExhaustiveDependencies: compared with the scenes that are there
  useEffect(() => {
    if (!script) return
    const comparing = new AbortController()
    const { signal } = comparing
    compareScriptInSlices(projectId, episodeId, script.scenes, signal).then(
      (revision) => setKnown({ script, revision }),
      (error: unknown) => {
        if (!signal.aborted) throw error
      },
    )
    return () => comparing.abort()
  }, [projectId, episodeId, script, there])
  return known && known.script === script ? known.revision : null
}
