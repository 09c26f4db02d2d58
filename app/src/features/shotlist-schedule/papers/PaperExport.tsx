import { Suspense, useState } from 'react'
import { useProject } from '@/core/projects'
import type { ShotPaperKind } from '@/data/pdf/shotlist/shotPaper'
import { usePageExport } from '@/shared/hooks/projects/usePageExport'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import type { SubTab } from '../subTabs'

const ExportPapersDialog = lazyWithRetry(() => import('./ExportPapersDialog'), {
  componentName: 'ExportPapersDialog',
})

/** The paper of each view. Moodboard and places have others, which they print themselves. */
const kinds: Partial<Record<SubTab['id'], ShotPaperKind>> = {
  script: 'script',
  shotlist: 'shotlist',
  schedule: 'schedule',
  characters: 'breakdown',
  floorplan: 'floorplan_shotlist',
}

export const PaperExport = ({ projectId, view }: { projectId: string; view: SubTab['id'] }) => {
  const kind = kinds[view]
  return kind ? <OpenExport key={kind} projectId={projectId} kind={kind} /> : null
}

/** The project's "Export PDF" opens the papers while their view is open. */
function OpenExport({ projectId, kind }: { projectId: string; kind: ShotPaperKind }) {
  const project = useProject(projectId)
  const [isOpen, setIsOpen] = useState(false)
  usePageExport(() => setIsOpen(true))
  return (
    project &&
    isOpen && (
      <Suspense fallback={null}>
        <ExportPapersDialog project={project} kind={kind} onClose={() => setIsOpen(false)} />
      </Suspense>
    )
  )
}
