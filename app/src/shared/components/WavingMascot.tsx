/*
 * Draws the mascot waving, labelled with the name from useMascotName.
 */
import { useTranslation } from '@/i18n'
import { Mascot, useMascotName } from './mascot'

export default function WavingMascot() {
  const { name } = useMascotName(useTranslation().t)
  return <Mascot pose="wave" label={name} />
}
