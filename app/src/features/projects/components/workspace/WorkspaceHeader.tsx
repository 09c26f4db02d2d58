/*
 * Shows the name and client of one project beside buttons that step back and forward through
 * edits. The undo and redo hooks take no project id, so the buttons follow the history as a whole.
 */
import { Redo2, Undo2 } from 'lucide-react'
import { redo, undo, useCanRedo, useCanUndo, useProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'

/** Name, client and the steps back and forth. Phones show the name in the top line. */
export function WorkspaceHeader({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const project = useProject(projectId)
  const canUndo = useCanUndo()
  const canRedo = useCanRedo()
  const isPhone = useMediaQuery('(max-width: 1023px)')
  // Up to 1023px wide nothing is rendered here. The return stands below all the hooks because
  // React needs the same hooks to run on each render, also when the width changes.
  if (isPhone) return null
  return (
    <header className="line h-15 border-b border-line bg-card px-4">
      <div className="grow">
        <h1 className="clip text-xl font-semibold">
          {project?.name || t('project.untitled', 'Untitled project')}
        </h1>
        {project?.client && <p className="muted clip text-xs">{project.client}</p>}
      </div>
      <IconButton icon={Undo2} label={t('actions.undo', 'Undo')} disabled={!canUndo} onClick={() => undo()} />
      <IconButton icon={Redo2} label={t('actions.redo', 'Redo')} disabled={!canRedo} onClick={() => redo()} />
    </header>
  )
}
