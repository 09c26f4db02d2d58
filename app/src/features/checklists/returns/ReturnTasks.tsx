import { useCallback, useState } from 'react'
import { useTranslation } from '@/i18n'
import { useToday } from '@/shared/hooks/ui/useToday'
import { PrepGroup } from '../prep/PrepGroup'
import { TaskMenu } from '../prep/TaskMenu'
import type { PrepChecklistState } from '../prep/usePrepChecklist'

interface ReturnTasksProps {
  tasks: PrepChecklistState
  isOpenOnly: boolean
  /** Somebody is writing tasks, maybe the first one. */
  isAdding: boolean
  onAdding: (isAdding: boolean) => void
}

/** What has to be done before the gear goes back, such as cleaning it. */
export function ReturnTasks({ tasks, isOpenOnly, isAdding, onAdding }: ReturnTasksProps) {
  const { t } = useTranslation()
  const today = useToday()
  const [menu, setMenu] = useState<{ id: string; button: Element } | null>(null)
  const openMenu = useCallback((id: string, button: Element) => setMenu({ id, button }), [])
  const name = t('checklists.return.tasks', 'Tasks')
  if (!isAdding && !tasks.items.some(({ checked }) => !isOpenOnly || !checked)) return null
  return (
    <>
      <PrepGroup
        group={{ key: 'return', name, items: [...tasks.items], fields: {} }}
        prep={tasks}
        today={today}
        isOpenOnly={isOpenOnly}
        isAdding={isAdding}
        onAdding={onAdding}
        onMenu={openMenu}
      />
      <TaskMenu tasks={tasks} menu={menu} onClose={() => setMenu(null)} />
    </>
  )
}
