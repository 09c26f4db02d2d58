import { useNavigate } from 'react-router'
import { useTranslation } from '@/i18n'
import { useHasPage } from '@/shared/contexts/registries'
import { Segmented } from './Segmented'

const addresses = {
  items: '/owned-gear',
  sets: '/owned-gear?tab=sets',
  insurance: '/insurance',
  damage: '/damage-reports',
}

/** The parts of the register of own gear, each with a list of its own. */
export function GearTabs({ current }: { current: keyof typeof addresses }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const hasInsurance = useHasPage('/insurance')
  const hasDamage = useHasPage('/damage-reports/:id?')
  return (
    <Segmented
      label={t('ownedGear.view', 'View')}
      value={current}
      onChange={(view) => void navigate(addresses[view])}
      segments={[
        { value: 'items', label: t('ownedGear.items', 'Items') },
        { value: 'sets', label: t('ownedGear.sets.title', 'Sets') },
        ...(hasInsurance ? [{ value: 'insurance' as const, label: t('insurance.title', 'Insurance') }] : []),
        ...(hasDamage ? [{ value: 'damage' as const, label: t('damageReports.tab', 'Damage') }] : []),
      ]}
    />
  )
}
