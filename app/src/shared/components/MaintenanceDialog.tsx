import { useMemo, useRef, useState } from 'react'
import { updateOwnedGear } from '@/core/owned-gear'
import { forgetGearPhotos, sendGearPhotos } from '@/core/owned-gear/photos'
import { inOneStep, offerUndo, useRecord, useRecords } from '@/core/records'
import {
  changeMaintenance,
  deleteMaintenance,
  logMaintenance,
  type MaintenanceFields,
  readMaintenance,
} from '@/core/rental'
import { photoOfPart, tickMaintenance } from '@/data/owned-gear'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { type OwnedGearTimelineEvent, timelineEvents } from '@/data/records/timelineEvents'
import { useTranslation } from '@/i18n'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useOpenRecord } from '@/shared/hooks/forms/useOpenRecord'
import { useToday } from '@/shared/hooks/ui/useToday'
import { showToast, whenToastLeaves } from '@/shared/services/showToast'
import { AmountField } from './AmountField'
import { DayField } from './DayField'
import { DeleteButton } from './DeleteButton'
import { FormDialog } from './FormDialog'
import { GearConditionDialog } from './GearConditionDialog'
import { GearPhotos, type SmallPhoto } from './GearPhotos'
import { Segmented } from './Segmented'
import { Select } from './Select'
import { TextArea, TextField } from './TextField'

interface MaintenanceDialogProps {
  /** The items that the work may be about. Of several, somebody chooses one. */
  items: readonly { value: string; label: string }[]
  /** The entry that is changed; without it a new one is made. */
  event?: OwnedGearTimelineEvent | undefined
  /** What a new entry begins with, such as planned work that is done now. */
  start?: Partial<MaintenanceFields>
  onClose: () => void
}

interface WorkFields extends MaintenanceFields {
  /** Photos, and receipts that somebody photographed. */
  photos: readonly SmallPhoto[]
}

const workPhotosOf = (item: OwnedGearItem | undefined, { id }: OwnedGearTimelineEvent): SmallPhoto[] =>
  (item?.work_photos ?? []).filter(({ event_id }) => event_id === id)

/** Puts photos in place of those that an entry of the history had. */
function keepWorkPhotos(gearId: string | null, event_id: string, photos: readonly SmallPhoto[]): void {
  if (!gearId) return
  updateOwnedGear([gearId], (item) => {
    const known = item.work_photos ?? []
    const others = known.filter((photo) => photo.event_id !== event_id)
    if (!photos.length && others.length === known.length) return item
    return { ...item, work_photos: [...others, ...photos.map((photo) => ({ ...photo, event_id }))] }
  })
}

/** Notes what was done to own gear, for the history of the item. After a repair its condition is asked for. */
export function MaintenanceDialog({ items, event: opened, start, onClose }: MaintenanceDialogProps) {
  const { t } = useTranslation()
  const { record: event, isGone } = useOpenRecord(useRecords(timelineEvents), opened)
  const item = useRecord(ownedGear, event?.owned_gear_id ?? '')
  const today = useToday()
  const [repaired, setRepaired] = useState<{ gearId: string; entryId: string } | null>(null)
  const goesOn = useRef(false)
  const [first] = useState(
    (): WorkFields => ({
      photos: [],
      owned_gear_id: items[0]?.value ?? null,
      type: 'maintenance',
      provider: '',
      notes: '',
      date: today,
      cost: null,
      ...start,
    }),
  )
  const stored = useMemo(
    () => event && { ...readMaintenance(event), photos: workPhotosOf(item, event) },
    [event, item],
  )
  const form = useDraft<WorkFields>(stored ?? first, {
    name: event || start ? null : 'subrentalMaintenance',
    save: (_, { photos, ...typed }) => {
      const fields = event ? { ...typed, planned_work: event.planned_work } : typed
      if (event && !isGone) {
        changeMaintenance(event.id, fields)
        keepWorkPhotos(fields.owned_gear_id, event.id, photos)
        void sendGearPhotos()
        return
      }
      const { owned_gear_id: gearId, planned_work: workId, type, date } = fields
      const { id } = logMaintenance(fields)
      keepWorkPhotos(gearId, id, photos)
      void sendGearPhotos()
      if (gearId && workId) {
        updateOwnedGear([gearId], (item) => ({
          ...item,
          maintenance_schedule: tickMaintenance(item.maintenance_schedule ?? [], workId, true, date || today),
        }))
      }
      showToast({ type: 'success', message: t('subrentals.maintenance.logged', 'Maintenance logged') })
      if (gearId && type === 'repair' && !isGone) {
        goesOn.current = true
        setRepaired({ gearId, entryId: id })
      }
    },
  })
  const remove = () => {
    if (!event) return
    const { owned_gear_id: gearId, planned_work: workId } = event
    const photos = workPhotosOf(item, event)
    // The item loses the photos and gets its task back: apart from each other, one press could not undo both.
    const deleted = inOneStep(() => {
      deleteMaintenance(event.id)
      keepWorkPhotos(gearId ?? null, event.id, [])
      // Planned work that was not done has to be done still.
      if (gearId && workId) {
        updateOwnedGear([gearId], (item) => ({
          ...item,
          maintenance_schedule: tickMaintenance(item.maintenance_schedule ?? [], workId, false, today),
        }))
      }
    })
    onClose()
    const toast = offerUndo(t('subrentals.maintenance.deleted', 'Entry deleted'), deleted)
    void whenToastLeaves(toast).then(() => forgetGearPhotos(photos.map(photoOfPart)))
  }
  if (repaired) {
    return (
      <GearConditionDialog
        returnId={repaired.entryId}
        found={[{ gearId: repaired.gearId, condition: 'damaged' }]}
        onClose={onClose}
      />
    )
  }
  return (
    <FormDialog
      form={form}
      isGone={isGone}
      title={
        event ? t('subrentals.maintenance.edit', 'Edit work') : t('subrentals.maintenance.title', 'Log work')
      }
      action={event ? undefined : t('subrentals.maintenance.log', 'Log')}
      summary={
        event && !isGone && <DeleteButton label={t('subrentals.delete', 'Delete')} onDelete={remove} />
      }
      // A repair goes on with the condition of the item.
      onClose={() => {
        if (!goesOn.current) onClose()
      }}
    >
      {items.length > 1 && (
        <Select
          label={t('subrentals.form.item', 'Item')}
          value={form.values.owned_gear_id ?? ''}
          options={items}
          onChange={(owned_gear_id) => form.set({ owned_gear_id })}
        />
      )}
      <Segmented
        label={t('subrentals.maintenance.kind', 'Kind')}
        value={form.values.type}
        onChange={(type) => form.set({ type })}
        segments={[
          { value: 'maintenance', label: t('subrentals.maintenance.service', 'Maintenance') },
          { value: 'repair', label: t('subrentals.maintenance.repair', 'Repair') },
          { value: 'calibration', label: t('ownedGear.maintenance.calibration', 'Calibration') },
        ]}
      />
      <TextField label={t('subrentals.maintenance.provider', 'Done by')} {...form.field('provider')} />
      <DayField label={t('subrentals.maintenance.date', 'Day')} {...form.field('date')} />
      <AmountField label={t('subrentals.maintenance.cost', 'Cost')} {...form.field('cost')} />
      <TextArea label={t('subrentals.maintenance.notes', 'Notes')} rows={2} {...form.field('notes')} />
      <div className="line">
        <span className="grow">{t('subrentals.maintenance.photos', 'Photos, receipts')}</span>
        <GearPhotos
          photos={form.values.photos}
          label={t('subrentals.maintenance.addPhoto', 'Add a photo or a receipt')}
          alt={t('subrentals.maintenance.photo', 'Photo of the work')}
          takesPdfs
          onChange={(edit) => form.set(({ photos }) => ({ photos: edit(photos) }))}
        />
      </div>
    </FormDialog>
  )
}
