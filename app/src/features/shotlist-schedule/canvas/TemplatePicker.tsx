import { buildTemplate, drawNode, type PlanTemplate } from '@/data/preproduction/floorplan'
import { useTranslation } from '@/i18n'
import { Dialog } from '@/shared/components'
import { FixtureSymbol } from '@/shared/components/fixtures/FixtureSymbol'
import './ThingPicker.css'

interface TemplatePickerProps {
  templates: readonly PlanTemplate[]
  onPick: (template: PlanTemplate) => void
  onClose: () => void
}

const ppm = 20

/** Rooms to begin with. */
export function TemplatePicker({ templates, onPick, onClose }: TemplatePickerProps) {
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
  }
  return (
    <Dialog isOpen width={600} title={t('plan.new', 'New floor plan')} onClose={onClose}>
      <ul className="plan-things is-large">
        {templates.map((template) => {
          const [width, depth] = template.room ?? [14, 12]
          const edge = (Math.max(width, depth) + 1) * ppm
          return (
            <li key={template.id}>
              <button type="button" onClick={() => onPick(template)}>
                <svg viewBox={`${-edge / 2} ${-edge / 2} ${edge} ${edge}`} aria-hidden="true">
                  {buildTemplate(template, ppm).map((node, index) => (
                    // biome-ignore lint/suspicious/noArrayIndexKey: a template never changes.
                    <g key={index} transform={`translate(${node.x} ${node.y}) rotate(${node.rotation})`}>
                      <FixtureSymbol shapes={drawNode(node, false, ppm).shapes} />
                    </g>
                  ))}
                </svg>
                {names[template.id] ?? template.label}
              </button>
            </li>
          )
        })}
      </ul>
    </Dialog>
  )
}
