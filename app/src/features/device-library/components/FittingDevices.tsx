import { useMemo, useState } from 'react'
import { type CatalogRow, categoryLabel, fittingDevices } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import './FittingDevices.css'

/** Of each kind these are shown at once: a camera takes dozens of batteries. */
const mostShown = 3

interface FittingDevicesProps {
  deviceId: string
  onOpen: (id: string) => void
}

/** The accessories that fit a device, by their kind. */
export function FittingDevices({ deviceId, onOpen }: FittingDevicesProps) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const kinds = useMemo(() => {
    const found = new Map<string, CatalogRow[]>()
    for (const row of deviceCatalog ? fittingDevices(deviceCatalog, deviceId) : []) {
      const kind = row.subcategory ?? row.category
      found.set(kind, [...(found.get(kind) ?? []), row])
    }
    return [...found]
  }, [deviceCatalog, deviceId])
  if (kinds.length === 0) return null
  return (
    <section>
      <h3>{t('library.fits.title', 'What fits')}</h3>
      {kinds.map(([kind, rows]) => (
        <FittingKind key={kind} label={categoryLabel(t, kind)} rows={rows} onOpen={onOpen} />
      ))}
    </section>
  )
}

interface FittingKindProps extends Pick<FittingDevicesProps, 'onOpen'> {
  label: string
  rows: readonly CatalogRow[]
}

function FittingKind({ label, rows, onOpen }: FittingKindProps) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  // A button that shows a single one would take as much room as that.
  const isCut = !isOpen && rows.length > mostShown + 1
  return (
    <ul className="ui-facts fitting-devices" aria-label={label}>
      {(isCut ? rows.slice(0, mostShown) : rows).map(({ id, key, row }, index) => (
        <li key={id}>
          <span className="secondary" aria-hidden="true">
            {index === 0 && label}
          </span>
          <button
            type="button"
            className="ui-bare-input"
            // biome-ignore lint/a11y/noAutofocus: the button that showed the rest is gone, and its focus goes on here
            autoFocus={isOpen && index === mostShown}
            onClick={() => onOpen(id)}
          >
            {row.name || key}
          </button>
        </li>
      ))}
      {isCut && (
        <li>
          <span />
          <button type="button" className="ui-bare-input secondary" onClick={() => setIsOpen(true)}>
            {t('library.fits.more', '{count} more', { count: rows.length - mostShown })}
          </button>
        </li>
      )}
    </ul>
  )
}
