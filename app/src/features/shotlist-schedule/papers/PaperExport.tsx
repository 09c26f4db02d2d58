/*
 * Offers the export of the open view to the page and opens the dialog for it. PaperExport decides
 * whether the view has a paper at all, and OpenExport registers the action and holds whether the
 * dialog is open. They are two components because a hook can't be called conditionally: without a
 * paper, OpenExport isn't mounted and registers nothing.
 */
import { useState } from 'react'
import { useProject } from '@/core/projects'
import type { ShotPaperKind } from '@/data/pdf/shotlist/shotPaper'
import { isBrokenDown } from '@/data/preproduction'
import { useTranslation } from '@/i18n'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { useShownScenes } from '../shell/useView'
import type { SubTab } from '../subTabs'

/**
 * Loaded on first opening, so the views don't carry the dialog's code.
 */
const ExportPapersDialog = lazyWithRetry(() => import('./ExportPapersDialog'), {
  componentName: 'ExportPapersDialog',
})

/** The paper of each view, and what its button says. Moodboard and places have others, which they make themselves. */
const papers: Partial<Record<SubTab['id'], { kind: ShotPaperKind; label: string }>> = {
  script: { kind: 'script', label: 'Export script' },
  shotlist: { kind: 'shotlist', label: 'Export shot list' },
  schedule: { kind: 'schedule', label: 'Export schedule' },
  characters: { kind: 'breakdown', label: 'Export breakdown' },
  floorplan: { kind: 'floorplan_shotlist', label: 'Export floor plans' },
}

export const PaperExport = ({ projectId, view }: { projectId: string; view: SubTab['id'] }) => {
  const { t } = useTranslation()
  const paper = papers[view]
  const hasBreakdown = useShownScenes(projectId).some(isBrokenDown)
  // The dialog makes the same test for a breakdown. Without it here, the button would open on a
  // shot list instead.
  if (!paper || (paper.kind === 'breakdown' && !hasBreakdown)) return null
  const label = t(`preproduction.paper.exports.${view}`, paper.label)
  // The key mounts it anew for each view, which closes a dialog that was open for the view before.
  return <OpenExport key={view} projectId={projectId} kind={paper.kind} label={label} />
}

interface OpenExportProps {
  projectId: string
  kind: ShotPaperKind
  label: string
}

function OpenExport({ projectId, kind, label }: OpenExportProps) {
  const project = useProject(projectId)
  const [isOpen, setIsOpen] = useState(false)
  usePageExport({ paper: { label, make: () => setIsOpen(true) } })
  // Closing unmounts the dialog, so the next opening starts again with this view's kind.
  return (
    project &&
    isOpen && (
      <DialogOnDemand onClose={() => setIsOpen(false)}>
        <ExportPapersDialog project={project} kind={kind} onClose={() => setIsOpen(false)} />
      </DialogOnDemand>
    )
  )
}
