import { useTranslation } from '@/i18n'
import { ChangeFigures } from '@/shared/components/projects/ChangeFigures'
import { useProjectChanges } from '@/shared/hooks/projects/useProjectChanges'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useGearList } from './gearListView'
import './ChangeLine.css'

/** What changed since the last export, where the project's slate has no place for it. */
export function ChangeLine() {
  const hasSlate = useMediaQuery('(min-width: 1024px)')
  return hasSlate ? null : <Line />
}

function Line() {
  const { t } = useTranslation()
  const { id: projectId } = useGearList().holder
  const changes = useProjectChanges(projectId)
  if (!changes) return null
  return (
    <div className="change-line">
      <span className="muted">{t('workspace.since', 'Since v{version}', { version: changes.version })}</span>
      <ChangeFigures projectId={projectId} diff={changes.diff} />
    </div>
  )
}
