/*
 * Checks a camera package against the device catalog and lists the warnings, each with an icon and
 * a class for its level. The check runs again only when the package or the catalog is replaced by
 * another object, so changing either in place would leave old warnings standing.
 */
import { Info, OctagonAlert, TriangleAlert } from 'lucide-react'
import { useMemo } from 'react'
import { compatibilityText } from '@/data/devices'
import { checkPackageCompatibility } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { CameraPackage } from '@/types'
import './CameraPackageCompatibilityWarnings.css'

const icons = { error: OctagonAlert, warning: TriangleAlert, info: Info }

/** What does not work together in a package; nothing while everything does. */
export function CameraPackageCompatibilityWarnings({ cameraPackage }: { cameraPackage: CameraPackage }) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const warnings = useMemo(
    () => checkPackageCompatibility(cameraPackage, deviceCatalog),
    [cameraPackage, deviceCatalog],
  )
  // Has to stay below the hooks, which React needs to run in the same order on each render.
  if (!warnings.length) return null
  return (
    <section className="ui-card camera-warnings">
      <h2>{t('powerSummary.compat.heading', 'Compatibility warnings')}</h2>
      <ul>
        {warnings.map(({ key, level, variables }) => {
          const Icon = icons[level]
          const text = compatibilityText(t, key, variables)
          return (
            <li key={text} className={`is-${level}`}>
              <Icon aria-hidden="true" />
              {text}
            </li>
          )
        })}
      </ul>
    </section>
  )
}
