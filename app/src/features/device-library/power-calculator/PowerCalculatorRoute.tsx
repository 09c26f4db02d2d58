import { useMemo, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Combobox, PageHeader, SeoHead } from '@/shared/components'
import { ConnectionDiagram, ConnectionDiagramLegend } from '@/shared/components/diagram'
import { BatteryChoice, PowerResult } from '@/shared/components/power'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { calculatorHead } from '@/shared/utils/calculatorHead'
import { BatteryComparison } from './BatteryComparison'
import { BatteryGauge } from './BatteryGauge'
import { DevicePickers } from './DevicePickers'
import { DeviceRows } from './DeviceRows'
import { useCodecs } from './useCodecs'
import { usePowerCalculatorState } from './usePowerCalculatorState'
import { usePowerPaper } from './usePowerPaper'
import './PowerCalculatorRoute.css'

const dayMinutes = 600
const text = {
  name: 'Power Calculator',
  path: '/tools/power-calculator',
  description:
    'Calculate cinema camera power draw, battery runtime, and visualize connection diagrams — no project required.',
  keywords:
    'power calculator, cinema camera, battery runtime, power draw, connection diagram, Arri, RED, Sony',
}

/** Draw, runtime and limits of any camera build, without a project. */
export default function PowerCalculatorRoute() {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const head = useMemo(() => calculatorHead(text), [])
  const calculator = usePowerCalculatorState()
  const { devices, cameraPackage, power, summary, setBattery, codec, setCodec } = calculator
  const [positions, setPositions] = useState({})
  const codecs = useCodecs(cameraPackage.camera)
  const collectPaper = usePowerPaper(calculator)
  usePageExport({
    paper: {
      label: t('powerCalculator.exportPdf', 'Export power plan'),
      disabledReason: devices.length ? undefined : t('powerCalculator.nothingYet', 'Add a device first'),
      make: (exportPdf) => exportPdf('powerPlan', ...collectPaper()),
    },
  })
  const title = t('navigation.pages.powerCalculator', 'Power Calculator')
  const share = summary.estimatedRuntimeMin && (summary.estimatedRuntimeMin / dayMinutes) * 100

  return (
    <div className="power-calculator">
      <SeoHead title={title} {...head} />
      <PageHeader tour="power-calculator" title={title} />
      <div className="columns">
        <aside aria-label={t('powerSummary.result', 'Result')}>
          <PowerResult summary={power} anchor="power-calculator">
            {share !== undefined && share > 0 && (
              <section className="ui-card day-share">
                <BatteryGauge
                  percent={share}
                  label={t('powerCalculator.dayShare', 'One battery covers {percent}% of a 10-hour day', {
                    percent: Math.round(share),
                  })}
                />
                <p className="secondary">
                  {t('powerCalculator.dayShareText', 'of a 10-hour day on one battery')}
                </p>
              </section>
            )}
          </PowerResult>
        </aside>
        <div className="build">
          <section className="ui-card">
            <DevicePickers {...calculator} />
            <DeviceRows {...calculator} />
          </section>
          <section className="ui-card battery-fields">
            <BatteryChoice cameraPackage={cameraPackage} summary={power} onChange={setBattery} />
            <Combobox
              label={t('cameraPackage.codec', 'Codec')}
              placeholder={t('cameraPackage.none', 'None')}
              value={codec || null}
              options={codecs}
              disabled={!cameraPackage.camera}
              onChange={(value) => setCodec(value ?? '')}
            />
          </section>
          <BatteryComparison
            cameraPackage={cameraPackage}
            power={power}
            onChoose={(battery) => setBattery({ battery })}
          />
          {cameraPackage.camera && (
            <section className="ui-card diagram">
              <header>
                <h2>{t('diagram.title', 'Connection diagram')}</h2>
                <ConnectionDiagramLegend t={t} />
              </header>
              <ConnectionDiagram
                cameraPackage={cameraPackage}
                catalog={deviceCatalog}
                positions={positions}
                onMove={setPositions}
              />
            </section>
          )}
        </div>
      </div>
    </div>
  )
}
