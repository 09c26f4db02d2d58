import { Maximize } from 'lucide-react'
import { type ReactNode, useDeferredValue, useState } from 'react'
import { updateFloorPlan } from '@/core/preproduction'
import { calibrate } from '@/data/preproduction/floorplan'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { FloorPlan } from '@/data/records/floorPlans'
import { useTranslation } from '@/i18n'
import { Drawer, IconButton, PromptModal } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { ListedLamps } from './lights/ListedLamps'
import { PlanLegend } from './lights/PlanLegend'
import { PlanCanvas, PlanZoom } from './PlanCanvas'
import { PlanHead } from './PlanHead'
import { PlanPickers } from './PlanPickers'
import { PlanToolRow, PlanTools } from './PlanTools'
import { Heights } from './panel/Heights'
import { ManyPanel } from './panel/ManyPanel'
import { NodePanel } from './panel/NodePanel'
import { PlanSheet } from './panel/PlanSheet'
import { SidePanel } from './panel/SidePanel'
import { Timeline } from './panel/Timeline'
import { Viewfinder } from './panel/Viewfinder'
import { type PlanEditorState, usePlanEditor } from './usePlanEditor'
import './PlanEditor.css'

interface PlanEditorProps {
  plan: FloorPlan
  plans: readonly FloorPlan[]
  nodes: readonly FloorPlanNode[]
  onOpen: (id: string) => void
  onAdd: () => void
  onScan: () => void
}

export function PlanEditor({ plan, plans, nodes, onOpen, onAdd, onScan }: PlanEditorProps) {
  const { t } = useTranslation()
  const editor = usePlanEditor(plan, nodes)
  const isNarrow = useMediaQuery('(max-width: 1023px)')
  const { placing, choose, calibrated, setCalibrated } = editor
  return (
    <div className="floor-plan">
      <Later>
        <PlanHead editor={editor} plans={plans} onOpen={onOpen} onAdd={onAdd} onScan={onScan} />
      </Later>
      {isNarrow ? <InHand editor={editor} /> : <OnDesk editor={editor} />}
      <PlanPickers projectId={plan.project_id} placing={placing} onCancel={() => choose('select')} />
      <PromptModal
        isOpen={calibrated !== null}
        title={t('plan.calibrate', 'Calibrate Scale')}
        label={t('plan.realLength', 'Real length in metres')}
        onConfirm={(text) => {
          const [from, to] = calibrated ?? []
          const scale = from && to && calibrate(from, to, Number.parseFloat(text.replace(',', '.')))
          if (scale) {
            updateFloorPlan(
              plan.id,
              { scale_ppm: scale },
              { description: t('plan.calibrate', 'Calibrate Scale') },
            )
          }
          setCalibrated(null)
          choose('select')
        }}
        onCancel={() => setCalibrated(null)}
      />
    </div>
  )
}

/** Draws menus and tools a little later: what is moved on the plan does not wait for them. */
const Later = ({ children }: { children: ReactNode }) => useDeferredValue(children)

/** Tools around the drawing, values beside it. */
function OnDesk({ editor }: { editor: PlanEditorState }) {
  const { t } = useTranslation()
  const { plan, nodes, content, chosen, single, tool, choose, canEdit, placing } = editor
  return (
    <>
      <div className="drawing">
        <PlanCanvas editor={editor}>
          <PlanTools tool={tool} canEdit={canEdit} onChoose={choose} onPlace={editor.placeInMiddle} />
          <Heights nodes={content.nodes} labels={content.labels} onSelect={editor.select} />
          <PlanZoom editor={editor} />
        </PlanCanvas>
        {canEdit && (
          <ListedLamps
            projectId={plan.project_id}
            nodes={nodes}
            onPick={(light) => {
              choose('light')
              placing.pickLight(light)
            }}
          />
        )}
        <Timeline editor={editor} />
      </div>
      <SidePanel>
        {single && (
          <div className="ui-card">
            {single.type === 'camera' && <Viewfinder editor={editor} camera={single} />}
            <NodePanel key={single.id} editor={editor} node={single} />
          </div>
        )}
        {!chosen.length && (
          <p className="plan-hint muted">
            {t('plan.hint', 'Choose something on the plan: its values stand here.')}
          </p>
        )}
        {chosen.length > 1 && (
          <div className="ui-card">
            <ManyPanel editor={editor} />
          </div>
        )}
        <PlanLegend plan={plan} nodes={content.nodes} isPlot={content.isPlot} canEdit={canEdit} />
      </SidePanel>
    </>
  )
}

/** The whole screen is the drawing; what a thumb needs lies below it. */
function InHand({ editor }: { editor: PlanEditorState }) {
  const { t } = useTranslation()
  const { plan, content, chosen, single, tool, choose, canEdit, stage } = editor
  const [hasLegend, setHasLegend] = useState(false)
  return (
    <div className="drawing">
      <PlanCanvas editor={editor}>
        <div className="plan-fit">
          <IconButton icon={Maximize} label={t('plan.fit', 'Show everything')} onClick={stage.fit} />
        </div>
        {single?.type === 'camera' && <Viewfinder editor={editor} camera={single} isSmall />}
      </PlanCanvas>
      {single && tool === 'select' ? (
        <PlanSheet key={single.id} editor={editor} node={single} />
      ) : chosen.length > 1 ? (
        <ManyPanel editor={editor} />
      ) : (
        <Timeline editor={editor} />
      )}
      <Later>
        <PlanToolRow
          tool={tool}
          canEdit={canEdit}
          onChoose={choose}
          onPlace={editor.placeInMiddle}
          onLegend={() => setHasLegend(true)}
        />
      </Later>
      <Drawer
        isOpen={hasLegend}
        title={t('plan.legendAndHeights', 'Legend and heights')}
        side="bottom"
        onClose={() => setHasLegend(false)}
      >
        <PlanLegend plan={plan} nodes={content.nodes} isPlot={content.isPlot} canEdit={canEdit} />
        <Heights nodes={content.nodes} labels={content.labels} onSelect={editor.select} isOpen />
      </Drawer>
    </div>
  )
}
