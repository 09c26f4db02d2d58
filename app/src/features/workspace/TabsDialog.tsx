import { showTab } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { Button, Dialog, ToggleSwitch } from '@/shared/components'
import { useTabsOfProject } from '@/shared/hooks/projects/useTabsOfProject'
import './TabsDialog.css'

/** Which tabs a project has. */
export function TabsDialog({ projectId, onClose }: { projectId: string; onClose: () => void }) {
  const { t } = useTranslation()
  const tabs = useTabsOfProject(projectId)
  return (
    <Dialog
      isOpen
      width={420}
      title={t('workspace.shownTabs.title', 'Choose tabs')}
      description={t('workspace.shownTabs.text', 'Tabs that hold something always stay.')}
      onClose={onClose}
      actions={
        <Button variant="primary" onClick={onClose}>
          {t('workspace.shownTabs.done', 'Done')}
        </Button>
      }
    >
      <ul className="shown-tabs">
        {tabs.map(({ id, titleKey, title, isShown, isFixed }) => (
          <li key={id}>
            <ToggleSwitch
              label={t(titleKey, title)}
              checked={isShown}
              disabled={isFixed}
              onChange={() => showTab(projectId, id, !isShown)}
            />
          </li>
        ))}
      </ul>
    </Dialog>
  )
}
