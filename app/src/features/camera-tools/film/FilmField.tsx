/*
 * Offers the formats of filmFormats under their translated names and hands the choice up as a
 * partial setup that holds nothing but the film.
 */
import { memo } from 'react'
import { type FilmId, filmFormats } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import type { FilmSetup } from './filmSetup'
import { useFilmTexts } from './useFilmTexts'

interface FilmFieldProps {
  value: FilmId
  change: (fields: Partial<FilmSetup>) => void
}

/**
 * The memo saves a render only while the parent passes the same change function.
 */
export const FilmField = memo(function FilmField({ value, change }: FilmFieldProps) {
  const { t } = useTranslation()
  const { filmNames } = useFilmTexts()
  return (
    <Select<FilmId>
      label={t('filmLength.film', 'Film')}
      value={value}
      options={filmFormats.map(({ id }) => ({ value: id, label: filmNames[id] }))}
      onChange={(film) => change({ film })}
    />
  )
})
