import { useTranslation } from '@/i18n'
import type { MenuItem } from '@/shared/components'
import type { Department, PlanLook } from './drawing/planContent'
import { type PlanLayer, planLayers } from './planLayers'

/** What is shown of a plan: by department, by layer, and how. */
export function useLayerMenu(look: PlanLook, setLook: (look: PlanLook) => void, isWide: boolean) {
  const { t } = useTranslation()
  const names: Record<PlanLayer, string> = {
    room: t('plan.tools.room', 'Room'),
    things: t('plan.layer.things', 'Furniture and props'),
    people: t('plan.layer.people', 'People'),
    cameras: t('plan.layer.cameras', 'Cameras'),
    lights: t('plan.light.lamps', 'Lights'),
    notes: t('plan.layer.notes', 'Notes'),
  }
  const layerItems = (kind: 'hidden' | 'locked') =>
    planLayers.map((layer) => {
      const chosen = look[kind] ?? []
      const isOn = chosen.includes(layer)
      return {
        label: names[layer],
        checked: isOn,
        onSelect: () =>
          setLook({ ...look, [kind]: isOn ? chosen.filter((other) => other !== layer) : [...chosen, layer] }),
      }
    })
  const switchOf = (name: 'isPlot' | 'hasPatch' | 'hasActionLine' | 'hasGrid', label: string) => ({
    label,
    checked: look[name],
    onSelect: () => setLook({ ...look, [name]: !look[name] }),
  })
  const departments: { value: Department; label: string }[] = [
    { value: 'all', label: t('plan.all', 'All') },
    { value: 'camera', label: t('plan.camera', 'Camera') },
    { value: 'lighting', label: t('plan.lighting', 'Lighting') },
  ]
  const items: MenuItem[] = [
    ...(isWide
      ? []
      : [
          ...departments.map(({ value, label }) => ({
            label,
            checked: look.department === value,
            closes: true,
            onSelect: () => setLook({ ...look, department: value }),
          })),
          'line' as const,
        ]),
    { label: t('plan.layer.hide', 'Hide'), items: layerItems('hidden') },
    { label: t('plan.layer.lock', 'Lock'), items: layerItems('locked') },
    'line',
    switchOf('isPlot', t('plan.plot', 'Plot symbols')),
    switchOf('hasPatch', t('plan.patch', 'Channels, addresses, gels')),
    switchOf('hasActionLine', t('plan.actionLine', '180° line')),
    !isWide && switchOf('hasGrid', t('plan.grid', 'Grid')),
  ]
  return { departments, items }
}
