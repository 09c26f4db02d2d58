import { Suspense, useEffect, useState } from 'react'
import { exportOpenPaper } from '@/shared/hooks/projects/usePageExport'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { eventBus } from '@/shared/services/eventBus'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const ExportDialog = lazyWithRetry(() => import('./ExportDialog'), { componentName: 'ExportDialog' })

/** Answers the project's buttons and the shortcut for a PDF on every tab. */
export function GearListExport({ projectId }: { projectId: string }) {
  const [isOpen, setIsOpen] = useState(false)
  useEffect(
    () =>
      eventBus.subscribe('project:export-pdf', () => {
        if (!exportOpenPaper()) setIsOpen(true)
      }),
    [],
  )
  usePreload(ExportDialog)
  if (!isOpen) return null
  return (
    <Suspense fallback={null}>
      <ExportDialog projectId={projectId} onClose={() => setIsOpen(false)} />
    </Suspense>
  )
}
