import type { ShortGear } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { shortageLabel } from './gearStateWords'
import { Notice } from './Notice'

/** Says which promised gear can't go out any more: whoever waits for it has to hear of that before the day. */
export function ShortGearNotice({ gear }: { gear: readonly ShortGear[] }) {
  const { t } = useTranslation()
  if (!gear.length) return null
  return (
    <Notice tone="warning" title={t('subrentals.short', 'Not in service')}>
      <ul>
        {gear.map((item) => (
          <li key={item.gearId}>
            {item.name}: {shortageLabel(t, item)}
          </li>
        ))}
      </ul>
    </Notice>
  )
}
