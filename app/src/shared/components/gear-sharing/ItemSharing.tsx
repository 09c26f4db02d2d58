import { useShareTargets } from '@/core/rental-houses'
import { useTranslation } from '@/i18n'
import { ToggleSwitch } from '../ToggleSwitch'

/** Says in which catalogues others see an item. Each switch applies at once, without the form around it. */
export function ItemSharing({ itemId }: { itemId: string | undefined }) {
  const { t } = useTranslation()
  const targets = useShareTargets()
  if (!itemId || !targets.length) return null
  return (
    <section>
      <h3>{t('gearSharing.title', 'Sharing')}</h3>
      <p className="secondary">
        {t(
          'gearSharing.hint',
          'Turn a share off to hide this item from that public link or crew share. Changes apply immediately.',
        )}
      </p>
      {targets.map(({ id, name, isSelf, isExcluded, toggle }) => (
        <ToggleSwitch
          key={id}
          label={
            isSelf
              ? t('gearSharing.self', 'Public & crew share')
              : name || t('gearSharing.house', 'Rental house')
          }
          checked={!isExcluded(itemId)}
          onChange={() => toggle(itemId)}
        />
      ))}
    </section>
  )
}
