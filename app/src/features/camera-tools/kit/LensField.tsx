import { memo, useMemo } from 'react'
import { type CatalogLens, catalogLenses } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { DeviceSelectField, useDeviceOptions } from '@/shared/components/DeviceSelectField'
import type { FieldProps } from '@/shared/components/Field'
import { useDeviceContext } from '@/shared/contexts/appContexts'

interface LensFieldProps extends Pick<FieldProps, 'label' | 'hint'> {
  /** The lens's name in the catalogue, or "" for one whose figures are typed. */
  value: string
  /** Gets the lens too, with what the catalogue knows of it. */
  onChange: (name: string, lens: CatalogLens | undefined) => void
  /** What the field shows without a lens; "Typed" unless given. */
  noneLabel?: string
}

/**
 * A lens of the catalogue. One that has left it keeps its name, and its figures are in the setup. Give it a callback
 * that stays the same: its list is long, and not to be gone through with each move of a slider.
 */
export const LensField = memo(function LensField({
  label,
  value,
  onChange,
  noneLabel,
  hint,
}: LensFieldProps) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  return (
    <DeviceSelectField
      label={label ?? t('cameraTools.lens', 'Lens')}
      noneLabel={noneLabel ?? t('cameraTools.typed', 'Typed')}
      value={value}
      hint={hint}
      options={useDeviceOptions('lenses')}
      onChange={(name) =>
        onChange(
          name,
          catalogLenses(deviceCatalog).find((lens) => lens.name === name),
        )
      }
    />
  )
})

/** What the catalogue knows of a lens; undefined for one that is typed, or has left it. */
export function useCatalogLens(name: string): CatalogLens | undefined {
  const { deviceCatalog } = useDeviceContext()
  return useMemo(
    () => (name ? catalogLenses(deviceCatalog).find((lens) => lens.name === name) : undefined),
    [deviceCatalog, name],
  )
}
