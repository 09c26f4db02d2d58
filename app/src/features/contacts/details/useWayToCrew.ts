import { FolderInput } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useProjectsToChange } from '@/core/collab'
import { useTranslation } from '@/i18n'
import type { MenuEntry } from '@/shared/components/Menu'

/** Leads to the crew of a project, which takes in the contact, if one is given; the project edited last comes first. */
export function useWayToCrew(contactId?: string): MenuEntry {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const open = useProjectsToChange()
  return {
    label: t('library.addToProject', 'Add to project'),
    icon: FolderInput,
    disabledReason: open.length
      ? undefined
      : t('library.project.none', 'There is no project that you can change. Create one on the dashboard.'),
    items: open.map(({ id, name }) => ({
      label: name || t('project.untitled', 'Untitled project'),
      onSelect: () =>
        void navigate(`/project/${encodeURIComponent(id)}?tab=crew`, { state: { newMember: contactId } }),
    })),
  }
}
