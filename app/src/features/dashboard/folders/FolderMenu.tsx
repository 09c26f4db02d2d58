import { Circle, Palette, Pencil, Trash2 } from 'lucide-react'
import type { ReactElement } from 'react'
import { useTranslation } from '@/i18n'
import { Menu } from '@/shared/components'
import { type ProjectFolder, useFolders } from '@/shared/hooks/projects/useFolders'
import { showToast } from '@/shared/services/showToast'
import { useBoard } from '../boardContext'

interface FolderMenuProps {
  trigger: ReactElement
  folder: ProjectFolder
  onDeleted: () => void
}

export default function FolderMenu({ trigger, folder, onDeleted }: FolderMenuProps) {
  const { t } = useTranslation()
  const { openDialog } = useBoard()
  const { folderColors, updateFolderColor, deleteFolder } = useFolders()
  const names = [
    t('dashboard.colors.blue', 'Blue'),
    t('dashboard.colors.orange', 'Orange'),
    t('dashboard.colors.teal', 'Teal'),
    t('dashboard.colors.purple', 'Purple'),
    t('dashboard.colors.green', 'Green'),
    t('dashboard.colors.rose', 'Rose'),
    t('dashboard.colors.olive', 'Olive'),
    t('dashboard.colors.indigo', 'Indigo'),
  ]
  return (
    <Menu
      defaultOpen
      trigger={trigger}
      items={[
        {
          label: t('dashboard.menu.rename', 'Rename'),
          icon: Pencil,
          onSelect: () => openDialog({ kind: 'rename-folder', folder }),
        },
        {
          label: t('dashboard.colors.label', 'Color'),
          icon: Palette,
          items: folderColors.map((color, index) => ({
            label: names[index] ?? color,
            mark: <Circle fill={color} stroke="none" />,
            checked: folder.color === color,
            onSelect: () => updateFolderColor(folder.id, color),
          })),
        },
        {
          label: t('dashboard.folder.delete', 'Delete folder'),
          detail: t('dashboard.folder.projectsStay', 'Its projects stay'),
          icon: Trash2,
          danger: true,
          asksFirst: true,
          onSelect: () => {
            const undo = deleteFolder(folder.id)
            showToast({
              type: 'success',
              message: t('dashboard.folder.deleted', '{name} deleted', { name: folder.name }),
              action: { label: t('actions.undo', 'Undo'), onClick: undo },
            })
            onDeleted()
          },
        },
      ]}
    />
  )
}
