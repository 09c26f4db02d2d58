import { OctagonAlert, TriangleAlert } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button, Dialog, ToggleSwitch } from '@/shared/components'
import { Grip } from '@/shared/components/Grip'
import { NumberField } from '@/shared/components/NumberField'
import { SortableItem, SortableList } from '@/shared/components/SortableItem'
import type { useDashboardWidgets } from './useDashboardWidgets'
import './ArrangeDialog.css'

interface ArrangeDialogProps {
  widgets: ReturnType<typeof useDashboardWidgets>
  onClose: () => void
}

/** What stands on the dashboard, in which order, and from when on a figure is a warning. */
export default function ArrangeDialog({ widgets, onClose }: ArrangeDialogProps) {
  const { t } = useTranslation()
  const { widgetList, visibleWidgets, limits, toggleWidget, arrange, setLimits, resetToDefault } = widgets
  const items = widgetList.map(({ key, label }) => ({ id: key, label }))
  return (
    <Dialog
      isOpen
      width={440}
      title={t('productionDashboard.arrange', 'Arrange dashboard')}
      onClose={onClose}
      actions={
        <>
          <Button variant="quiet" onClick={resetToDefault}>
            {t('productionDashboard.reset', 'Reset')}
          </Button>
          <Button variant="primary" onClick={onClose}>
            {t('workspace.shownTabs.done', 'Done')}
          </Button>
        </>
      }
    >
      <SortableList items={items} onReorder={(sorted) => arrange(sorted.map(({ id }) => id))}>
        <ul className="arranged-parts">
          {items.map(({ id, label }) => (
            <SortableItem key={id} id={id} as="li">
              {({ listeners }) => (
                <>
                  <Grip of={label} {...listeners} />
                  <ToggleSwitch
                    label={label}
                    checked={visibleWidgets[id]}
                    onChange={() => toggleWidget(id)}
                  />
                </>
              )}
            </SortableItem>
          ))}
        </ul>
      </SortableList>
      <div className="spend-limits">
        <TriangleAlert className="text-warning" aria-hidden="true" />
        <NumberField
          label={t('productionDashboard.amberFrom', 'Amber from')}
          unit="%"
          value={limits.amber}
          onChange={(amber) => amber && setLimits({ ...limits, amber })}
        />
        <OctagonAlert className="text-error" aria-hidden="true" />
        <NumberField
          label={t('productionDashboard.redFrom', 'Red from')}
          unit="%"
          value={limits.red}
          onChange={(red) => red && setLimits({ ...limits, red })}
        />
      </div>
    </Dialog>
  )
}
