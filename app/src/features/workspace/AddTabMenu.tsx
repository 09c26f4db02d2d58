import { Plus } from 'lucide-react'
import { useSearchParams } from 'react-router'
import { useProjectAccess } from '@/core/collab'
import { showTab } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { Menu } from '@/shared/components'
import { useTabsOfProject } from '@/shared/hooks/projects/useTabsOfProject'
import './AddTabMenu.css'

/** What a project can have besides its tabs. It goes with the last one. */
export function AddTabMenu({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const [, setSearch] = useSearchParams()
  const { canEdit } = useProjectAccess(projectId)
  const waiting = useTabsOfProject(projectId).filter(({ isShown }) => !isShown)
  if (!waiting.length || !canEdit) return null
  return (
    <>
      <span className="gap" aria-hidden="true" />
      <Menu
        align="start"
        trigger={
          <button type="button" className="ui-tab">
            <Plus />
            {t('workspace.addTab.button', 'Add')}
          </button>
        }
        heading={
          <>
            {t('workspace.addTab.title', 'Add to this project')}
            <p className="add-tab-hint muted">
              {t('workspace.addTab.text', 'Your next project starts with the same tabs.')}
            </p>
          </>
        }
        items={waiting.flatMap(({ id, group, titleKey, title, purposeKey, purpose }, index) => [
          index > 0 && group !== waiting[index - 1]?.group && 'line',
          {
            label: t(titleKey, title),
            purpose: purposeKey && t(purposeKey, purpose ?? ''),
            onSelect: () => {
              showTab(projectId, id)
              setSearch({ tab: id })
            },
          },
        ])}
      />
    </>
  )
}
