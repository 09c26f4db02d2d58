/*
 * Edits the list of recording media and wraps it as a form section. The camera's slots in the
 * device catalogue supply the type for new entries and go into the offered formats. The catalogue
 * can arrive after the user has begun adding, so a ref remembers that an entry was made without a
 * type, and an effect fills the gap later. `StorageMediaList` also works without the section
 * around it.
 */
import { memo, useEffect, useRef } from 'react'
import { deviceValue, findDevice } from '@/data/devices'
import { mediaCapacities, mediaFormats } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Stepper, TextField } from '@/shared/components'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { MediaNeed } from '@/types'
import { ChoiceSelect } from './controls/ChoiceSelect'
import { EntryList } from './controls/EntryList'
import { FormSection } from './controls/FormSection'
import type { PackageSectionProps } from './packageSection'

/** Where the maker does not matter. */
const plainCapacities = ['128GB', '256GB', '512GB', '1TB', '2TB', '4TB', '8TB']

/** Cards and drives for the camera. */
export function StorageMediaList({ cameraPackage, set }: Pick<PackageSectionProps, 'cameraPackage' | 'set'>) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const slots = deviceValue(findDevice(deviceCatalog, 'cameras', cameraPackage.camera), 'recordingMedia')
  // Anything but an array counts as no slots, and slots without a text type are skipped: `[{ type:
  // 'SSD' }, {}]` gives `['SSD']`.
  const ofCamera = (Array.isArray(slots) ? slots : []).flatMap(({ type }) =>
    typeof type === 'string' ? type : [],
  )
  const formats = mediaFormats(deviceCatalog, ofCamera)
  // The type of the first usable slot becomes the default. It is undefined while the catalogue is
  // missing or says nothing about this camera.
  const [usual] = ofCamera
  /** Added before the catalogue could say what the camera takes. */
  const hasUntyped = useRef(false)
  const { storageMedia } = cameraPackage
  // Waits until a default type is known, then fills the entries whose type is empty and leaves
  // chosen types alone. It depends on `storageMedia` so that it maps the current list and does not
  // overwrite newer edits with an old one.
  useEffect(() => {
    if (!usual || !hasUntyped.current) return
    // Cleared before `set`, because the changed list runs the effect again and that run has to
    // stop at the check above. Types the user empties later are not refilled for the same reason.
    hasUntyped.current = false
    set(
      'storageMedia',
      storageMedia?.map((need) => ({ ...need, mediaType: need.mediaType || usual })),
    )
  }, [usual, storageMedia, set])
  // The quantity is shown as a whole number of at least 1: '2.7' becomes 2, while 0, -3 and text
  // become 1. Capacities from the catalogue come first, and the `Set` drops plain ones that repeat
  // them.
  return (
    <EntryList<MediaNeed>
      label={t('project.requirements.recordingMedia', 'Recording media needs')}
      empty={t('project.requirements.noMediaItems', 'No recording media needs added')}
      addLabel={t('project.requirements.addMediaItem', 'Add recording media')}
      entries={cameraPackage.storageMedia}
      onChange={(value) => set('storageMedia', value)}
      newEntry={() => {
        // Runs on the click that adds an entry, not while rendering. `||=` keeps the mark from an
        // earlier untyped entry.
        hasUntyped.current ||= !usual
        return { mediaType: usual ?? '', brandCapacity: '', quantity: 1, notes: '' }
      }}
      deleteLabel={({ brandCapacity = '', mediaType = '' }) =>
        t('project.requirements.deleteMediaItem', 'Delete {name}', {
          name: `${brandCapacity} ${mediaType}`.trim(),
        })
      }
    >
      {(need, change) => (
        <>
          <Stepper
            label={t('project.requirements.quantity', 'Quantity')}
            value={Math.max(1, Math.trunc(Number(need.quantity)) || 1)}
            onChange={(quantity) => change({ quantity })}
          />
          <ChoiceSelect
            label={t('project.requirements.mediaType', 'Type')}
            options={formats}
            value={need.mediaType}
            onChange={(mediaType) => change({ mediaType })}
          />
          <ChoiceSelect
            label={t('project.requirements.brandCapacity', 'Brand and capacity')}
            options={[
              ...new Set([...mediaCapacities(deviceCatalog, need.mediaType ?? ''), ...plainCapacities]),
            ]}
            value={need.brandCapacity}
            onChange={(brandCapacity) => change({ brandCapacity })}
          />
          <TextField
            label={t('project.requirements.notes', 'Notes')}
            value={need.notes ?? ''}
            onChange={(notes) => change({ notes })}
          />
        </>
      )}
    </EntryList>
  )
}

/** The storage media as a section of the form. */
export const StorageMediaSection = memo(function StorageMediaSection(props: PackageSectionProps) {
  const { t } = useTranslation()
  // A summary line reads '2× 1TB'; without a capacity the type takes its place, and a missing
  // quantity counts as 1.
  return (
    <FormSection
      name="media"
      title={t('project.requirements.media', 'Media')}
      isOfPackage
      summary={props.cameraPackage.storageMedia?.map(
        ({ quantity, brandCapacity, mediaType }) => `${quantity ?? 1}× ${brandCapacity || mediaType || ''}`,
      )}
    >
      <StorageMediaList {...props} />
    </FormSection>
  )
})
