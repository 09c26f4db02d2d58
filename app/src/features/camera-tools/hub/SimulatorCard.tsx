/*
 * Draws one entry of the simulator list as a card that is a plain link to another site; the
 * manufacturer in lower case also becomes a class name, so "ARRI" gives `arri`.
 */
import { ExternalLink } from 'lucide-react'
import { useTranslation } from '@/i18n'
import type { Simulator } from './simulators'
import './SimulatorCard.css'

/** Opens the maker's page beside this one, which it learns nothing of. */
export function SimulatorCard({ name, manufacturer, url }: Simulator) {
  const { t } = useTranslation()
  return (
    <a
      className={`ui-card simulator-card ${manufacturer.toLowerCase()}`}
      href={url}
      target="_blank"
      rel="noopener noreferrer"
    >
      <b>{manufacturer.toUpperCase()}</b>
      <span>{t('cameraTools.simulatorOn', 'Menu simulator on {site}', { site: name })}</span>
      <ExternalLink aria-label={t('cameraTools.opensNewTab', 'Opens in a new tab')} />
    </a>
  )
}
