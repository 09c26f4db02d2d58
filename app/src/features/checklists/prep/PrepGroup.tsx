/*
 * Draws one group of the prep list: a header with its count, the rows in a sortable list and,
 * while isAdding is set, a field for new tasks. The parent decides whether that field is open and
 * hears of it through onAdding. Changes to the tasks themselves go directly to prep.
 */
import { Plus } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { GroupHeader, IconButton } from '@/shared/components'
import { SortableList } from '@/shared/components/SortableItem'
import { AddTask } from './AddTask'
import { PrepRow } from './PrepRow'
import type { PrepChecklistState } from './usePrepChecklist'
import type { TaskGroup } from './usePrepGroups'

interface PrepGroupProps {
  group: TaskGroup
  prep: PrepChecklistState
  today: string
  /** Leaves out what is done. */
  isOpenOnly?: boolean
  /** Somebody is writing tasks into the group. */
  isAdding: boolean
  /**
   * True asks for the field in this group, false closes it; the group does not remember either.
   */
  onAdding: (isAdding: boolean) => void
  onMenu: (id: string, button: Element) => void
}

/** Tasks of one kind or one day, to be sorted and added to. */
export function PrepGroup({ group, prep, today, isOpenOnly, isAdding, onAdding, onMenu }: PrepGroupProps) {
  const { t } = useTranslation()
  // The fields are spread into each task added here, so a new task carries what belongs to its
  // group besides the label.
  const { name, items, fields } = group
  // Counted over the whole group, so the header still says 3 of 5 when isOpenOnly leaves just 2
  // rows.
  const done = items.filter(({ checked }) => checked).length
  // The sortable list and the rows are both made from this array, so they agree on what is there
  // to be moved.
  const shown = isOpenOnly ? items.filter(({ checked }) => !checked) : items
  return (
    <section aria-label={name}>
      <GroupHeader
        name={name}
        detail={t('checklists.count', '{done} of {total}', { done, total: items.length })}
        actions={
          <IconButton
            data-edits
            icon={Plus}
            label={t('checklists.addTo', 'Add to {group}', { group: name })}
            onClick={() => onAdding(true)}
          />
        }
      />
      <SortableList items={shown} onReorder={prep.reorder}>
        {shown.map((item) => (
          <PrepRow
            key={item.id}
            item={item}
            today={today}
            onToggle={prep.toggle}
            setDueDate={prep.setDueDate}
            onMenu={onMenu}
          />
        ))}
      </SortableList>
      {isAdding && (
        <AddTask
          group={name}
          onAdd={(label) => prep.add([{ label, ...fields }])}
          onClose={() => onAdding(false)}
        />
      )}
    </section>
  )
}
