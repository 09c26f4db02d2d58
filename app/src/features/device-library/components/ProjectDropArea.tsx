import { useTranslation } from '@/i18n'
import { DropTray } from '@/shared/components/DropTray'
import type { RowDrag } from '@/shared/hooks/ui/useRowDrag'
import type { LibraryItem } from '@/types'
import { useAddToProject } from '../hooks/useAddToProject'

interface ProjectDropAreaProps {
  drag: RowDrag
  devices: readonly LibraryItem[]
  /** `isDropped` once the devices went somewhere. */
  onEnd: (isDropped: boolean) => void
  /** Asks for one of the projects that have no place here. */
  onOther: () => void
}

const mostShown = 5
const other = 'other'

/** The projects worked on last, while devices follow the mouse. The dialog does the same by keys. */
export default function ProjectDropArea({ drag, devices, onEnd, onOther }: ProjectDropAreaProps) {
  const { t } = useTranslation()
  const { projects, addToProject } = useAddToProject()
  const shown = projects.length > mostShown ? projects.slice(0, mostShown - 1) : projects
  return (
    <DropTray
      drag={drag}
      title={t('library.drop.title', 'Drop on a gear list')}
      empty={t(
        'library.project.none',
        'There is no project that you can change. Create one on the dashboard.',
      )}
      label={`${devices[0]?.name ?? ''}${devices.length > 1 ? ` +${devices.length - 1}` : ''}`}
      targets={[
        ...shown.map(({ id, name, client }) => ({
          id,
          name: name || t('project.untitled', 'Untitled project'),
          detail: client,
        })),
        ...(shown.length < projects.length
          ? [{ id: other, name: t('library.drop.other', 'Another project') }]
          : []),
      ]}
      onDrop={(id) => (id === other ? onOther() : addToProject(id, devices))}
      onEnd={onEnd}
    />
  )
}
