/*
 * Edits where a line lies: two signed offsets and, if there are other lines, the one in which it
 * is centered. An offset of 0 and the choice of the picture are stored as undefined, which reads
 * again as 0 and as no alignment.
 */
import { memo } from 'react'
import type { SensorMode } from '@/data/devices'
import type { FrameLine } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { PictureLengthField } from './PictureLengthField'
import type { LineActions } from './useFrameLines'

interface LinePlaceProps extends Pick<FrameLine, 'id' | 'offsetLeft' | 'offsetTop' | 'alignTo'> {
  mode: SensorMode | undefined
  /** Ids and names of the lines whose centre this one can take, as JSON. */
  others: string
  actions: LineActions
}

/** Fields for the place of a line. */
export const LinePlace = memo(function LinePlace({
  id,
  mode,
  offsetLeft = 0,
  offsetTop = 0,
  alignTo,
  others,
  actions,
}: LinePlaceProps) {
  const { t } = useTranslation()
  // A string is compared by value, so memo can skip the render even if the caller builds the list
  // anew. It must be valid JSON: no other lines means [], since parsing an empty string throws.
  const centers = (JSON.parse(others) as [id: string, name: string][]).map(([value, label]) => ({
    value,
    label,
  }))
  // An alignTo that matches none of the others shows as the picture, while the stored id stays
  // until something is chosen.
  return (
    <>
      <div className="pair">
        <PictureLengthField
          isSigned
          label={t('frameLineComposer.right', 'To the right')}
          mode={mode}
          value={offsetLeft}
          onChange={(pixels) => actions.update(id, { offsetLeft: pixels || undefined })}
        />
        <PictureLengthField
          isSigned
          label={t('frameLineComposer.below', 'Down')}
          mode={mode}
          value={offsetTop}
          onChange={(pixels) => actions.update(id, { offsetTop: pixels || undefined })}
        />
      </div>
      {centers.length > 0 && (
        <Select
          label={t('frameLineComposer.center', 'Centered in')}
          value={centers.find(({ value }) => value === alignTo)?.value ?? ''}
          options={[{ value: '', label: t('frameLineComposer.picture', 'Picture') }, ...centers]}
          onChange={(center) => actions.update(id, { alignTo: center || undefined })}
        />
      )}
    </>
  )
})
