import { FolderOpen } from 'lucide-react'
import { Navigate, useLocation, useNavigate } from 'react-router'
import { useProjectsToChange } from '@/core/collab'
import { parseAssetQr } from '@/data/owned-gear'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, SeoHead } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useRecentProjects } from '@/shared/hooks/projects/useRecentProjects'

/** Where a phone's own camera arrives with a label: an item opens, a set goes to the project that was open last. */
export default function ScanRoute() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { search } = useLocation()
  const { user } = useAuthContext().auth
  const {
    recentProjects: [project],
  } = useRecentProjects(useProjectsToChange(), user && { id: user.uid, email: user.email })
  const code = parseAssetQr(`/scan${search}`)
  const id = code.kind === 'unknown' ? '' : encodeURIComponent(code.id)
  if (code.kind === 'item') return <Navigate replace to={`/owned-gear?item=${id}`} />
  if (code.kind === 'set' && project)
    return <Navigate replace to={`/project/${encodeURIComponent(project.id)}?tab=gear-list&set=${id}`} />
  return (
    <>
      <SeoHead title={t('labels.scanned.title', 'Scan')} />
      <EmptyState
        isPage
        illustration="search"
        title={
          code.kind === 'set'
            ? t('labels.scanned.noProject', 'No project is open')
            : t('labels.scanned.unknown', 'This label says nothing')
        }
        description={
          code.kind === 'set'
            ? t(
                'labels.scanned.noProjectText',
                'Open the project that the set belongs on, then scan its label again.',
              )
            : t(
                'labels.scanned.unknownText',
                'Its address is not whole. Scan it again, or look for the gear by its name.',
              )
        }
        action={{
          label: t('labels.scanned.openProject', 'Open a project'),
          icon: FolderOpen,
          onClick: () => void navigate('/'),
        }}
      >
        <Button
          onClick={() =>
            void navigate(code.kind === 'set' ? `/owned-gear?tab=sets&focus=set:${id}` : '/owned-gear')
          }
        >
          {code.kind === 'set'
            ? t('labels.scanned.showSet', 'View the set')
            : t('labels.scanned.showGear', 'View owned gear')}
        </Button>
      </EmptyState>
    </>
  )
}
