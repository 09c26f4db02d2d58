import type { ReactNode } from 'react'
import type { SurplusUnits } from '@/data/auto-gear'
import { camerasOf } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Tapes } from '@/shared/components'

/** Units that no rule asks for any more, with the cameras that they were for. */
export function SurplusGear({ units, children }: { units: SurplusUnits; children?: ReactNode }) {
  const { id, name, cameras } = units
  const labels = cameras.map((camera) => camera.replace(/^\w+/, (letter) => letter.toUpperCase()))
  const tapes = camerasOf({ id, name, quantity: cameras.length, cameraAssignments: labels })
  return (
    <span className="grow">
      <span className="name">
        <b>{cameras.length}×</b> {name} <Tapes cameras={tapes.map(({ index }) => index)} />
      </span>
      {children && <small className="muted">{children}</small>}
    </span>
  )
}

/** What no rule asks for any more and still stays: that is for a person to decide. */
export function KeptGear({ units }: { units: readonly SurplusUnits[] }) {
  const { t } = useTranslation()
  if (!units.length) return null
  return (
    <section>
      <h3>{t('autoGear.generate.kept', 'Not needed any more, but stays')}</h3>
      <ul>
        {units.map((entry) => (
          <li key={entry.id}>
            <SurplusGear units={entry}>
              {entry.kept === 'agreed'
                ? t('autoGear.generate.keptAgreed', 'It has a provider or a status. Cancel it there first.')
                : t('autoGear.generate.keptEdited', 'You changed its row. Remove it there if it can go.')}
            </SurplusGear>
          </li>
        ))}
      </ul>
    </section>
  )
}
