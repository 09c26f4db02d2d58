import { Suspense, useEffect, useState } from 'react'
import { getProjectAccess } from '@/core/collab'
import { subscribeToChanges } from '@/core/records'
import { type SyncQuestion, syncQuestions } from '@/data/records/syncMarks'
import { useOpenQuestions } from '@/shared/hooks/sync/useOpenQuestions'
import { useCalmMoment } from '@/shared/hooks/ui/useCalmMoment'
import { eventBus } from '@/shared/services/eventBus'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const ConflictDialog = lazyWithRetry(async () => ({
  default: (await import('@/features/conflict-resolution')).ConflictDialog,
}))

/** The shared project about which a question has just come up; others are waiting for the answer. */
function useNewQuestion() {
  const [projectId, setProjectId] = useState<string | null>(null)
  useEffect(
    () =>
      subscribeToChanges((changes, { received }) => {
        for (const { key, before, after } of received ? changes : []) {
          if (key !== syncQuestions.key || before || !after) continue
          const { type, entityId } = after as SyncQuestion
          if (type !== 'projects' || !getProjectAccess(entityId).isShared) continue
          // A dialog that still had to load would open later, over what somebody has begun to type by then.
          const ask = () => setProjectId(entityId)
          void ConflictDialog.preload().then(ask, ask)
        }
      }),
    [],
  )
  return [projectId, () => setProjectId(null)] as const
}

/**
 * Opens from the mark beside the sync status. Only what colleagues wait for comes by itself, once, and never over
 * somebody's work.
 */
export default function ConflictResolverModalContainer() {
  const all = useOpenQuestions()
  /** Whose questions are open: those of one record, or all of them one after the other. */
  const [opened, setOpened] = useState<'all' | { entityId: string; cameByItself?: boolean } | null>(null)
  const [newIn, forget] = useNewQuestion()
  const asked =
    typeof opened === 'object' ? all.find(({ entityId }) => entityId === opened?.entityId) : all[0]
  useEffect(
    () =>
      eventBus.subscribe('sync:questions-open', ({ entityId }) => setOpened(entityId ? { entityId } : 'all')),
    [],
  )
  useEffect(() => {
    if (!asked) setOpened(null)
  }, [asked])
  useCalmMoment(newIn !== null, () => {
    forget()
    if (newIn && all.some(({ entityId }) => entityId === newIn))
      setOpened({ entityId: newIn, cameByItself: true })
  })
  return (
    opened &&
    asked && (
      <Suspense fallback={null}>
        <ConflictDialog
          key={asked.kind + asked.entityId}
          asked={asked}
          cameByItself={typeof opened === 'object' && opened.cameByItself}
          onClose={() => setOpened(null)}
        />
      </Suspense>
    )
  )
}
