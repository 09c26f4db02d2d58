/*
 * Lets people tick and reorder the columns of the camera logs, and hands on each change at once.
 * Dragging and ticking both end in `write`, which turns the complete list into an order and the
 * visible ids. There is no copy of the list in here, so the dialog follows a change only when the
 * parent passes the new `columns` back.
 */
import type { ShownColumn } from '@/data/camera-logs'
import type { CameraLogView } from '@/data/records/project-sections/cameraLogs'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Dialog } from '@/shared/components'
import { Grip } from '@/shared/components/Grip'
import { SortableItem, SortableList } from '@/shared/components/SortableItem'
import '@/shared/components/SortableOrderRow.css'

interface ColumnsDialogProps {
  /**
   * Has to include the hidden columns, since one that is missing here could not be ticked again.
   */
  columns: readonly ShownColumn[]
  /** Undefined brings back the usual columns. */
  onChange: (view: CameraLogView | undefined) => void
  /**
   * Only closes. Each change has been handed on by then, so closing neither saves nor discards
   * anything.
   */
  onClose: () => void
}

/** Which columns the table and the report show, and in which order. */
export default function ColumnsDialog({ columns, onChange, onClose }: ColumnsDialogProps) {
  const { t } = useTranslation()
  // Hidden columns stay in `order`, so one that is ticked again returns to its place. With a and c
  // shown and b hidden, `order` is a, b, c and `visible` is a, c.
  const write = (next: readonly ShownColumn[]) =>
    onChange({
      order: next.map(({ id }) => id),
      visible: next.filter(({ visible }) => visible).map(({ id }) => id),
    })
  return (
    <Dialog
      isOpen
      width={420}
      title={t('cameraLogs.configure.title', 'Configure columns')}
      description={t(
        'cameraLogs.configure.text',
        'For the table and the camera report. A CSV has all of them.',
      )}
      onClose={onClose}
      actions={
        <>
          <Button onClick={() => onChange(undefined)}>{t('cameraLogs.configure.reset', 'Reset')}</Button>
          <Button variant="primary" onClick={onClose}>
            {t('cameraLogs.configure.done', 'Done')}
          </Button>
        </>
      }
    >
      <SortableList items={columns} onReorder={write}>
        <div className="ui-card">
          {columns.map(({ id, label, visible }) => (
            <SortableItem key={id} id={id} className="ui-order-row">
              {({ listeners }) => (
                <>
                  <Grip
                    aria-label={t('cameraLogs.configure.move', 'Move {column}', {
                      column: t(`cameraLogs.columns.${id}`, label),
                    })}
                    {...listeners}
                  />
                  <Checkbox
                    className="grow"
                    checked={visible}
                    onChange={(checked) =>
                      write(
                        columns.map((column) =>
                          column.id === id ? { ...column, visible: checked } : column,
                        ),
                      )
                    }
                  >
                    {t(`cameraLogs.columns.${id}`, label)}
                  </Checkbox>
                </>
              )}
            </SortableItem>
          ))}
        </div>
      </SortableList>
    </Dialog>
  )
}
