/*
 * Renders the hub page with a card for each camera tool and, below, a card for each simulator. The
 * tools are collected from the cameraTool modules in the neighbouring folders, while the
 * simulators come from an imported list.
 */
import { useTranslation } from '@/i18n'
import { PageHeader, SeoHead } from '@/shared/components'
import { TopLineActions } from '@/shared/contexts/topLine'
import { calculatorHead } from '@/shared/utils/calculatorHead'
import { type CameraTool, hubPath, UnitsSwitch } from '../kit'
import { SimulatorCard } from './SimulatorCard'
import { simulators } from './simulators'
import { ToolCard } from './ToolCard'
import './CameraSimulatorsRoute.css'

/**
 * The glob is resolved at build time, and eager puts the modules into the same load as this page,
 * so the cards need no waiting state. A matching module must export cameraTool; its order sets the
 * place on the page and its path serves as key.
 */
const tools = Object.values(
  import.meta.glob<{ cameraTool: CameraTool }>('../*/cameraTool.tsx', { eager: true }),
)
  .map(({ cameraTool }) => cameraTool)
  .sort((a, b) => a.order - b.order)

/**
 * Built once when the module loads, so these texts don't follow the language as the title does.
 */
const head = calculatorHead({
  name: 'Camera Tools',
  path: hubPath,
  description:
    'Depth of field, diopters, frame lines, lens coverage, film length and shims, offline on any phone, and the menu simulators of camera makers.',
  keywords: 'camera tools, camera simulator, focus puller, camera assistant, Arri, RED, Sony',
})

/** All camera tools with their last result, and below them the simulators of the makers. */
export default function CameraSimulatorsRoute() {
  const { t } = useTranslation()
  const title = t('navigation.pages.cameraTools', 'Camera Tools')
  return (
    <div className="camera-tools">
      <SeoHead title={title} {...head} />
      <PageHeader title={title} actions={<UnitsSwitch />} />
      <TopLineActions>
        <UnitsSwitch />
      </TopLineActions>
      <div className="tools">
        {tools.map((tool) => (
          <ToolCard key={tool.path} {...tool} />
        ))}
      </div>
      <h2>{t('cameraTools.simulators', 'Camera simulators')}</h2>
      <div className="simulators">
        {simulators.map((simulator) => (
          <SimulatorCard key={simulator.id} {...simulator} />
        ))}
      </div>
    </div>
  )
}
