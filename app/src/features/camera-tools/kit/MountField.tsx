/*
 * Offers the lens mounts in a select; the mount's name alone is the value passed on, and the
 * flange distance is only part of the label.
 */
import { memo, useMemo } from 'react'
import { flangeDistanceOf, lensMounts } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { numberFormat } from '@/shared/utils/numberFormat'

interface MountFieldProps {
  value: string
  /** Should stay the same, as that of `LensField`. */
  onChange: (mount: string) => void
}

/** A lens mount with its nominal flange distance. */
export const MountField = memo(function MountField({ value, onChange }: MountFieldProps) {
  const { t, locale } = useTranslation()
  const options = useMemo(() => {
    // The decimal sign follows the language, so the labels are built again when it changes. A
    // distance of 52 would read 52.00 in English.
    const format = numberFormat(locale, { minimumFractionDigits: 2 })
    return lensMounts.map((mount) => ({
      value: mount,
      label: `${mount}, ${format.format(flangeDistanceOf(mount) ?? 0)} mm`,
    }))
  }, [locale])
  return (
    <Select label={t('cameraTools.mount', 'Mount')} value={value} options={options} onChange={onChange} />
  )
})
