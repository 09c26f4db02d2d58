import {
  Copy,
  Download,
  Ellipsis,
  ImagePlus,
  Layers,
  Pencil,
  Plus,
  Ruler,
  ScanLine,
  Trash2,
} from 'lucide-react'
import { useRef, useState } from 'react'
import {
  deleteFloorPlan,
  duplicateFloorPlan,
  linkPlanScenes,
  updateFloorPlan,
  useScenes,
} from '@/core/preproduction'
import type { FloorPlan } from '@/data/records/floorPlans'
import { useTranslation } from '@/i18n'
import {
  ConfirmDialog,
  FileInput,
  IconButton,
  Menu,
  PromptModal,
  pictureFiles,
  Segmented,
  Select,
} from '@/shared/components'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { withToggled } from '@/shared/utils/withToggled'
import { useSceneNumber } from '../shell/SceneTag'
import { ViewTools } from '../shell/ViewTools'
import type { Department } from './drawing/planContent'
import { useLayerMenu } from './useLayerMenu'
import type { PlanEditorState } from './usePlanEditor'
import { usePlanExport } from './usePlanExport'

interface PlanHeadProps {
  editor: PlanEditorState
  plans: readonly FloorPlan[]
  onOpen: (id: string) => void
  onAdd: () => void
  onScan: () => void
}

type PictureType = 'background' | 'floorplan_image'

/** Which plan is open, what of it is shown, and what can be done with it as a whole. */
export function PlanHead({ editor, plans, onOpen, onAdd, onScan }: PlanHeadProps) {
  const { t } = useTranslation()
  const { plan, nodes, look, setLook, canEdit, placing } = editor
  const scenes = useScenes(plan.project_id)
  const numberOf = useSceneNumber()
  // Below, the menu of layers has the departments, and the choice of a plan keeps its place.
  const isWide = useMediaQuery('(min-width: 1200px)')
  const [isNaming, setIsNaming] = useState(false)
  const [isReplacing, setIsReplacing] = useState(false)
  const input = useRef<HTMLInputElement>(null)
  const pictureType = useRef<PictureType>('background')
  const layers = useLayerMenu(look, setLook, isWide)
  const save = usePlanExport(editor)
  const linked = plan.scene_ids ?? []
  const pickPicture = (type: PictureType) => {
    pictureType.current = type
    input.current?.click()
  }
  const linkScene = (id: string) =>
    linkPlanScenes(plan.id, withToggled(linked, id), { description: t('plan.scenes', 'Scenes') })
  const duplicate = () => {
    const copy = duplicateFloorPlan(plan.id, t('plan.copyOf', '{name}, copy', { name: plan.name }), {
      description: t('plan.duplicate', 'Duplicate'),
    })
    if (copy) onOpen(copy.id)
  }
  return (
    <ViewTools>
      <Select
        isView
        className="plan-choice"
        aria-label={t('plan.which', 'Floor plan')}
        value={plan.id}
        onChange={onOpen}
        options={plans.map(({ id, name, scene_ids }) => ({
          value: id,
          label: name,
          detail: scenes
            .filter((scene) => scene_ids?.includes(scene.id))
            .map(numberOf)
            .join(', '),
        }))}
      />
      {isWide && (
        <Segmented<Department>
          label={t('plan.department', 'Department')}
          value={look.department}
          onChange={(department) => setLook({ ...look, department })}
          segments={layers.departments}
        />
      )}
      <Menu
        align="end"
        trigger={<IconButton icon={Layers} label={t('plan.layers', 'What is shown')} />}
        items={[
          ...layers.items,
          !isWide &&
            canEdit && {
              label: t('plan.snapOn', 'Snap to Grid'),
              checked: editor.snapsToGrid,
              onSelect: () => editor.setSnapsToGrid(!editor.snapsToGrid),
            },
        ]}
      />
      <Menu
        align="end"
        trigger={<IconButton icon={Ellipsis} label={t('ui.more', 'More')} />}
        items={[
          canEdit && { label: t('plan.new', 'New floor plan'), icon: Plus, onSelect: onAdd },
          canEdit && {
            label: t('plan.rename', 'Rename'),
            icon: Pencil,
            onSelect: () => setIsNaming(true),
          },
          canEdit && {
            label: t('plan.scenes', 'Scenes'),
            items: scenes.map((scene) => ({
              label: [numberOf(scene), scene.name || scene.heading].filter(Boolean).join(' '),
              checked: linked.includes(scene.id),
              onSelect: () => linkScene(scene.id),
            })),
            disabled: !scenes.length,
          },
          canEdit && { label: t('plan.duplicate', 'Duplicate'), icon: Copy, onSelect: duplicate },
          canEdit && 'line',
          canEdit && {
            label: t('plan.calibrate', 'Calibrate Scale'),
            icon: Ruler,
            onSelect: () => editor.choose('calibrate'),
          },
          canEdit && {
            label: t('plan.addBackground', 'Picture to trace…'),
            icon: ImagePlus,
            onSelect: () => pickPicture('background'),
          },
          canEdit && {
            label: t('plan.addDrawing', 'Scanned drawing…'),
            icon: ImagePlus,
            onSelect: () =>
              nodes.some(({ type }) => type === 'floorplan_image')
                ? setIsReplacing(true)
                : pickPicture('floorplan_image'),
          },
          canEdit && { label: t('scan.title', 'Import 3D scan'), icon: ScanLine, onSelect: onScan },
          {
            label: t('plan.export', 'Export picture'),
            icon: Download,
            items: [
              { label: 'PNG', onSelect: () => save('image/png') },
              { label: 'JPEG', onSelect: () => save('image/jpeg') },
              { label: 'SVG', onSelect: () => save('image/svg+xml') },
            ],
          },
          canEdit && {
            label: t('plan.deletePlan', 'Delete floor plan'),
            icon: Trash2,
            danger: true,
            onSelect: () =>
              stepWithUndo(t('plan.planDeleted', '{name} deleted', { name: plan.name }), () =>
                deleteFloorPlan(plan.id),
              ),
          },
        ]}
      />
      <FileInput
        ref={input}
        label={t('plan.imageFile', 'Picture file')}
        accept={pictureFiles}
        onChoose={(file) => void placing.addImage(file, pictureType.current)}
      />
      <ConfirmDialog
        isOpen={isReplacing}
        title={t('plan.replaceDrawing', 'Replace the scanned drawing')}
        message={t('plan.replaceText', 'A plan has one. The old one stays until the new one is there.')}
        confirmText={t('plan.chooseFile', 'Choose file')}
        onConfirm={() => {
          setIsReplacing(false)
          pickPicture('floorplan_image')
        }}
        onCancel={() => setIsReplacing(false)}
      />
      <PromptModal
        isOpen={isNaming}
        title={t('plan.rename', 'Rename')}
        label={t('plan.name', 'Name')}
        initialValue={plan.name}
        onConfirm={(name) => {
          updateFloorPlan(plan.id, { name }, { description: t('plan.rename', 'Rename') })
          setIsNaming(false)
        }}
        onCancel={() => setIsNaming(false)}
      />
    </ViewTools>
  )
}
