/*
 * Offers the preset sensor sizes by name and writes the width and height of the picked one. It
 * doesn't keep which preset was picked: CoverageFields finds it again by comparing sizes, so
 * typing another width turns the choice into an own size.
 */
import { memo } from 'react'
import { sensorPresets } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import type { CoverageSetup } from './coverageSetup'

interface FormatFieldProps {
  /** Null for a size that is none of them. */
  value: (typeof sensorPresets)[number]['id'] | null
  change: (fields: Partial<CoverageSetup>) => void
}

/** Usual sizes of sensors, for whoever looks for no camera. */
export const FormatField = memo(function FormatField({ value, change }: FormatFieldProps) {
  const { t } = useTranslation()
  // Keyed by the id of a preset; a new entry in sensorPresets needs its label here.
  const formats = {
    fullFrame: t('lensCoverage.fullFrame', 'Full frame'),
    super35: t('lensCoverage.super35', 'Super 35'),
    super16: t('lensCoverage.super16', 'Super 16'),
    microFourThirds: t('lensCoverage.microFourThirds', 'Micro 4/3'),
  }
  return (
    <Select
      label={t('lensCoverage.format', 'Format')}
      placeholder={t('lensCoverage.ownSize', 'Own size')}
      value={value}
      options={sensorPresets.map(({ id }) => ({ value: id, label: formats[id] }))}
      onChange={(id) => {
        // An id that matches no preset changes nothing, so the size stays as it is.
        const preset = sensorPresets.find((other) => other.id === id)
        if (preset) change({ widthMm: preset.widthMm, heightMm: preset.heightMm })
      }}
    />
  )
})
