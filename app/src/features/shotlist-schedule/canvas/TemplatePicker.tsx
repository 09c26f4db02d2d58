import {
  buildCoverage,
  buildTemplate,
  drawNode,
  type NodeDraft,
  type PlanSetup,
  type PlanTemplate,
  planSetups,
  planTemplates,
} from '@/data/preproduction/floorplan'
import { useTranslation } from '@/i18n'
import { Dialog } from '@/shared/components'
import { FixtureSymbol } from '@/shared/components/fixtures/FixtureSymbol'
import './ThingPicker.css'

const ppm = 20

interface TemplatePickerProps {
  onRoom: (room: PlanTemplate) => void
  onSetup: (setup: PlanSetup) => void
  onClose: () => void
}

/** Rooms and set-ups to begin with. */
export function TemplatePicker({ onRoom, onSetup, onClose }: TemplatePickerProps) {
  const { t } = useTranslation()
  const names: Record<string, string> = {
    empty_room: t('plan.templates.emptyRoom', 'Empty room'),
    interview: t('plan.templates.interview', 'Interview'),
    living_room: t('plan.templates.livingRoom', 'Living room'),
    kitchen: t('plan.templates.kitchen', 'Kitchen'),
    bedroom: t('plan.templates.bedroom', 'Bedroom'),
    office: t('plan.templates.office', 'Office'),
    restaurant: t('plan.templates.restaurant', 'Restaurant'),
    studio: t('plan.templates.studio', 'Studio'),
    street: t('plan.templates.street', 'Street'),
    over_shoulders: t('plan.templates.overShoulders', 'Dialogue over both shoulders'),
    master_singles: t('plan.templates.masterSingles', 'Master with two singles'),
    three_cameras: t('plan.templates.threeCameras', 'Interview with three cameras'),
    corridor: t('plan.templates.corridor', 'Walk along a corridor'),
    car_drive: t('plan.templates.carDrive', 'Talk in a car'),
    dinner: t('plan.templates.dinner', 'Four people at a table'),
    three_people: t('plan.templates.threePeople', 'Three people standing'),
    push_in: t('plan.templates.pushIn', 'Dolly towards one person'),
    stage_talk: t('plan.templates.stageTalk', 'Talk before an audience'),
  }
  const entry = (template: PlanTemplate, nodes: readonly NodeDraft[], onPick: () => void) => (
    <li key={template.id}>
      <button type="button" onClick={onPick}>
        <PlanPicture nodes={nodes} edge={edgeOf(template, nodes)} />
        {names[template.id] ?? template.label}
      </button>
    </li>
  )
  return (
    <Dialog isOpen width={600} title={t('plan.new', 'New floor plan')} onClose={onClose}>
      <h3 className="plan-heading">{t('plan.templates.rooms', 'Rooms')}</h3>
      <ul className="plan-things is-large">
        {planTemplates.map((room) => entry(room, buildTemplate(room, ppm), () => onRoom(room)))}
      </ul>
      <h3 className="plan-heading">{t('plan.templates.setups', 'With cameras and people')}</h3>
      <ul className="plan-things is-large">
        {planSetups.map((setup) =>
          entry(setup, [...buildTemplate(setup, ppm), ...buildCoverage(setup, ppm)], () => onSetup(setup)),
        )}
      </ul>
    </Dialog>
  )
}

function edgeOf({ room }: PlanTemplate, nodes: readonly NodeDraft[]): number {
  if (room) return (Math.max(...room) + 1) * ppm
  // Without walls the outermost things need room for themselves.
  return 2 * Math.max(...nodes.flatMap(({ x, y }) => [Math.abs(x), Math.abs(y)])) + 4 * ppm
}

function PlanPicture({ nodes, edge }: { nodes: readonly NodeDraft[]; edge: number }) {
  return (
    <svg viewBox={`${-edge / 2} ${-edge / 2} ${edge} ${edge}`} aria-hidden="true">
      {nodes.map((node, index) => {
        const { shapes, scale } = drawNode(node, false, ppm)
        return (
          <g
            // biome-ignore lint/suspicious/noArrayIndexKey: a template never changes.
            key={index}
            transform={`translate(${node.x} ${node.y}) rotate(${node.rotation}) scale(${scale})`}
          >
            <FixtureSymbol shapes={shapes} />
          </g>
        )
      })}
    </svg>
  )
}
