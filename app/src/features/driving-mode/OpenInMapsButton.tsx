import { Navigation } from 'lucide-react'
import type { Translate } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'

interface OpenInMapsButtonProps {
  mapsUrl: string | null
  /** The one for the next stop; it stays below the thumb on phones. */
  isMain?: boolean
  t: Translate
  className?: string
}

/** Hands the place to the maps application of the device. */
export function OpenInMapsButton({ mapsUrl, isMain, t, className }: OpenInMapsButtonProps) {
  if (!mapsUrl) return null
  return (
    <a
      className={classNames('ui-button drive-maps', isMain && 'primary', className)}
      href={mapsUrl}
      target="_blank"
      rel="noreferrer"
    >
      <Navigation aria-hidden="true" />
      {t('drivingMode.openInMaps', 'Open in Maps')}
    </a>
  )
}
