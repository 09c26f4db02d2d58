/*
 * Offers the distinct makers of the catalogue's lenses in sorted order and passes the picked one
 * to the parent, which holds the value. A catalogue that has finished loading without a single
 * maker is reported as an error.
 */
import { useEffect, useMemo } from 'react'
import { catalogLenses } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { reportError } from '@/shared/services/logger'
import { ChoiceSelect } from './controls/ChoiceSelect'

interface LensManufacturerSelectProps {
  value: string | undefined
  onChange: (maker: string) => void
}

export function LensManufacturerSelect({ value, onChange }: LensManufacturerSelectProps) {
  const { t } = useTranslation()
  const { deviceCatalog, catalogLoading } = useDeviceContext()
  const makers = useMemo(
    () => [...new Set(catalogLenses(deviceCatalog).map(({ maker }) => maker))].sort(),
    [deviceCatalog],
  )
  // An empty list is normal while the catalogue still loads, so it counts as missing only
  // afterwards. The effect depends on this flag alone, so further renders with the list still
  // empty report nothing more.
  const isMissing = !catalogLoading && makers.length === 0
  useEffect(() => {
    if (isMissing)
      reportError({ message: 'Failed to load lens manufacturers', source: 'LensManufacturerSelect' })
  }, [isMissing])
  return (
    <ChoiceSelect
      label={t('project.requirements.lenses.step1', 'Step 1: Select manufacturer')}
      none={t('project.requirements.lenses.chooseManufacturer', 'Choose a manufacturer')}
      options={makers}
      value={value}
      onChange={onChange}
    />
  )
}
