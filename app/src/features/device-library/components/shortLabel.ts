import { attributeLabel } from '@/data/devices'
import type { Translate } from '@/i18n'

/** Columns and slates have no room for the whole names. */
export const shortLabel = (t: Translate, name: string): string => {
  switch (name) {
    case 'powerDrawWatts':
      return t('library.columns.draw', 'Draw')
    case 'screenSizeInches':
      return t('library.columns.screen', 'Screen')
    case 'videoInputs':
      return t('library.columns.signal', 'Signal')
    case 'power':
      return t('library.columns.input', 'Input')
    case 'sensorSize':
      return t('library.columns.sensor', 'Sensor')
    case 'lensMount':
    case 'mountOptions':
    case 'mount_type':
      return t('library.columns.mount', 'Mount')
    case 'frontDiameterMm':
      return t('library.columns.front', 'Front')
    case 'capacity':
    case 'capacityGB':
      return t('library.columns.capacity', 'Capacity')
    case 'supportedMedia':
      return t('library.columns.media', 'Media')
    case 'connectors':
    case 'fizConnectors':
      return t('library.columns.ports', 'Ports')
    default:
      return attributeLabel(t, { name })
  }
}
