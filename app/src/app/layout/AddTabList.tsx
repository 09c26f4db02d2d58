/*
 * Lists the tabs that the project has but does not show, each as a button with its purpose below
 * the name. A press closes the sheet, shows the tab in the project and goes to it, in that order.
 */
import { useNavigate } from 'react-router'
import { showTab } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { useTabsOfProject } from '@/shared/hooks/projects/useTabsOfProject'

interface AddTabListProps {
  projectId: string
  onClose: () => void
}

/** What the open project can have besides its tabs, in the sheet of phones and tablets. */
export function AddTabList({ projectId, onClose }: AddTabListProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  // Empty once each tab is shown, which leaves the heading and text without buttons.
  const waiting = useTabsOfProject(projectId).filter(({ isShown }) => !isShown)
  return (
    <>
      <h2>{t('workspace.addTab.title', 'Add to this project')}</h2>
      <p className="more-hint muted">
        {t('workspace.addTab.text', 'Your next project starts with the same tabs.')}
      </p>
      <div className="more-rows is-single">
        {waiting.map(({ id, titleKey, title, purposeKey, purpose, icon: Icon }) => (
          <button
            key={id}
            type="button"
            onClick={() => {
              onClose()
              showTab(projectId, id)
              // An address of a query alone keeps the current path, so the project page stays and
              // `tab` replaces the whole query.
              void navigate(`?tab=${id}`)
            }}
          >
            <Icon size={22} strokeWidth={1.75} />
            <span>
              {t(titleKey, title)}
              {purposeKey && <small className="muted">{t(purposeKey, purpose ?? '')}</small>}
            </span>
          </button>
        ))}
      </div>
    </>
  )
}
