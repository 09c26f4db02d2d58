import type { Translate } from '@/i18n'

/** Why a photo was not taken in. */
export const photoProblemText = (t: Translate, problem: 'unreadable' | 'notKept', name: string): string =>
  problem === 'unreadable'
    ? t('ownedGear.photo.unreadable', '{name} can’t be read. Choose a JPG, PNG or HEIC.', { name })
    : t('ownedGear.photo.notKept', 'The photo was not kept. Free some space on this device and try again.')
