import { useLocation, useNavigate, useSearchParams } from 'react-router'
import { useProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { ConfirmDialog } from '@/shared/components'
import { archive } from '@/shared/hooks/projects/projectActions'

/** An address can ask to archive a project. Any page may link there, so a person decides. */
export default function ArchiveRequest() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { state } = useLocation()
  const project = useProject(useSearchParams()[0].get('projectId') ?? undefined)
  if (!project || project.archived || project.deletedAt) return null
  const cameFrom: unknown = state?.cameFrom
  return (
    <ConfirmDialog
      isOpen
      title={t('dashboard.archive.title', 'Archive {name}?', {
        name: project.name || t('project.untitled', 'Untitled project'),
      })}
      message={t('dashboard.archive.text', 'It moves to Archived, where you find it again.')}
      confirmText={t('dashboard.menu.archive', 'Archive')}
      onConfirm={() => {
        archive([project.id])
        void navigate('/', { replace: true })
      }}
      onCancel={() => void navigate(typeof cameFrom === 'string' ? cameFrom : '/', { replace: true })}
    />
  )
}
