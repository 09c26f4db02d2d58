/*
 * Renders the bar above a plan: choosing a plan, setting how it looks, and the actions on the plan
 * as a whole. The look belongs to the caller, so each switch sends up a complete new look object
 * instead of changing anything here. Renaming, linking scenes, duplicating and deleting go to the
 * records from here, whereas adding, scanning, calibrating and placing pictures are left to
 * callbacks. Picture import passes through one hidden file input, which relies on the kind of
 * picture being noted before the file dialog opens.
 */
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
import { deleteFloorPlan, duplicateFloorPlan, updateFloorPlan, useScenes } from '@/core/preproduction'
import type { FloorPlan } from '@/data/records/floorPlans'
import { useTranslation } from '@/i18n'
import { IconButton, Menu, PromptModal, Segmented, Select } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { stepWithUndo } from '../shell/stepWithUndo'
import { ViewTools } from '../shell/ViewTools'
import { exportFloorPlanImage } from './exportPlan'
import type { Department, PlanLook } from './planContent'
import { type PlanLayer, planLayers } from './planLayers'
import type { StageContent } from './usePlanStage'

interface PlanToolbarProps {
  plan: FloorPlan
  plans: readonly FloorPlan[]
  /**
   * Needed only for exporting; the bar itself draws nothing from it.
   */
  content: StageContent
  look: PlanLook
  /**
   * Expects the whole look, not a patch, so callers inside this component spread the current one
   * first.
   */
  onLook: (look: PlanLook) => void
  onOpen: (id: string) => void
  onAdd: () => void
  onScan: () => void
  onCalibrate: () => void
  onImage: (file: File, type: 'background' | 'floorplan_image') => void
}

export function PlanToolbar(props: PlanToolbarProps) {
  const { plan, plans, content, look, onLook, onOpen, onAdd, onScan, onCalibrate, onImage } = props
  const { t } = useTranslation()
  const scenes = useScenes(plan.project_id)
  const [isNaming, setIsNaming] = useState(false)
  const input = useRef<HTMLInputElement>(null)
  // Remembers which menu entry opened the file dialog until a file arrives. A ref is enough, since
  // nothing on screen depends on it, and the change handler reads the latest value without a new
  // render.
  const imageType = useRef<'background' | 'floorplan_image'>('background')
  // Makes a menu entry for one yes-or-no setting of the look. The name is limited to the three
  // boolean settings, so negating the value is valid.
  const switchLook = (name: 'isPlot' | 'hasPatch' | 'hasActionLine', label: string) => ({
    label,
    checked: look[name],
    onSelect: () => onLook({ ...look, [name]: !look[name] }),
  })
  // The menu does not wait for the export, so a failure must be caught here. It is logged for
  // diagnosis and also shown, as the user would otherwise see nothing happen.
  const save = (type: 'image/png' | 'image/jpeg' | 'image/svg+xml') =>
    void exportFloorPlanImage(content, plan.name, type).catch((error) => {
      reportError({ message: 'Export failed', error, source: 'floorplanExport' })
      showToast({ type: 'error', message: t('plan.exportFailed', 'The picture was not saved. Try again.') })
    })
  const pickImage = (type: 'background' | 'floorplan_image') => {
    // Has to come before the click, because the input's change handler reads this to tell a
    // picture to trace from a scanned drawing.
    imageType.current = type
    input.current?.click()
  }
  const linked = plan.scene_ids ?? []
  // From 768 pixels up, the departments are a segmented control in the bar. Below that, the same
  // choices move to the top of the layers menu.
  const isWide = useMediaQuery('(min-width: 768px)')
  // Typed as a full record, so a layer added to PlanLayer without a name here fails to compile.
  const layerNames: Record<PlanLayer, string> = {
    room: t('plan.tools.room', 'Room'),
    things: t('plan.layer.things', 'Furniture and props'),
    people: t('plan.layer.people', 'People'),
    cameras: t('plan.layer.cameras', 'Cameras'),
    lights: t('plan.light.lamps', 'Lights'),
    notes: t('plan.layer.notes', 'Notes'),
  }
  // Builds the entries for either list of layers. Hiding and locking are kept apart, so a layer
  // can be in both, and a look without the list counts as having none chosen.
  const layerItems = (kind: 'hidden' | 'locked') =>
    planLayers.map((layer) => {
      const chosen = look[kind] ?? []
      const isOn = chosen.includes(layer)
      return {
        label: layerNames[layer],
        checked: isOn,
        // Adds or removes one layer in a new array. With hidden at ['room'], choosing notes gives
        // ['room', 'notes'], and choosing room after that leaves ['notes'].
        onSelect: () =>
          onLook({ ...look, [kind]: isOn ? chosen.filter((other) => other !== layer) : [...chosen, layer] }),
      }
    })
  // Shared by the wide and the narrow layout, so both offer the same departments in the same
  // order.
  const departments: { value: Department; label: string }[] = [
    { value: 'all', label: t('plan.all', 'All') },
    { value: 'camera', label: t('plan.camera', 'Camera') },
    { value: 'lighting', label: t('plan.lighting', 'Lighting') },
  ]
  return (
    <ViewTools>
      <Select
        className="plan-choice"
        aria-label={t('plan.which', 'Floor plan')}
        value={plan.id}
        onChange={onOpen}
        options={plans.map(({ id, name, scene_ids }) => ({
          value: id,
          label: name,
          detail: scenes
            .filter((scene) => scene_ids?.includes(scene.id))
            .map(({ scene_number }) => scene_number)
            .join(', '),
        }))}
      />
      {isWide && (
        <Segmented<Department>
          label={t('plan.department', 'Department')}
          value={look.department}
          onChange={(department) => onLook({ ...look, department })}
          segments={departments}
        />
      )}
      <Menu
        align="end"
        trigger={<IconButton icon={Layers} label={t('plan.layers', 'What is shown')} />}
        items={[
          ...(isWide
            ? []
            : [
                ...departments.map(({ value, label }) => ({
                  label,
                  checked: look.department === value,
                  closes: true,
                  // Spreading the look keeps layers and switches as they were while the department
                  // changes.
                  onSelect: () => onLook({ ...look, department: value }),
                })),
                'line' as const,
              ]),
          { label: t('plan.layer.hide', 'Hide'), items: layerItems('hidden') },
          { label: t('plan.layer.lock', 'Lock'), items: layerItems('locked') },
          'line',
          switchLook('isPlot', t('plan.plot', 'Plot symbols')),
          switchLook('hasPatch', t('plan.patch', 'Channels and addresses')),
          switchLook('hasActionLine', t('plan.actionLine', '180° line')),
        ]}
      />
      <Menu
        align="end"
        trigger={<IconButton icon={Ellipsis} label={t('ui.more', 'More')} />}
        items={[
          { label: t('plan.new', 'New floor plan'), icon: Plus, onSelect: onAdd },
          { label: t('plan.rename', 'Rename'), icon: Pencil, onSelect: () => setIsNaming(true) },
          {
            label: t('plan.scenes', 'Scenes'),
            items: scenes.map(({ id, scene_number, heading }) => ({
              label: `${scene_number} ${heading}`,
              checked: linked.includes(id),
              // Toggles one scene and saves the full list. With scenes A and B linked, choosing B
              // saves [A], and choosing C instead saves [A, B, C]. An absent list has been
              // replaced by an empty one above, so the first scene can be linked too.
              onSelect: () =>
                updateFloorPlan(
                  plan.id,
                  {
                    scene_ids: linked.includes(id) ? linked.filter((other) => other !== id) : [...linked, id],
                  },
                  { description: t('plan.scenes', 'Scenes') },
                ),
            })),
            disabled: !scenes.length,
          },
          {
            label: t('plan.duplicate', 'Duplicate'),
            icon: Copy,
            onSelect: () => {
              const copy = duplicateFloorPlan(
                plan.id,
                t('plan.copyOf', '{name}, copy', { name: plan.name }),
                {
                  description: t('plan.duplicate', 'Duplicate'),
                },
              )
              // Opens the copy right away, but only if one came back; otherwise the current plan
              // stays open.
              if (copy) onOpen(copy.id)
            },
          },
          { label: t('plan.calibrate', 'Calibrate Scale'), icon: Ruler, onSelect: onCalibrate },
          {
            label: t('plan.addBackground', 'Picture to trace…'),
            icon: ImagePlus,
            // Placed as a background, unlike the scanned drawing further down, which goes in as a
            // floorplan_image. Both share the one file input.
            onSelect: () => pickImage('background'),
          },
          { label: t('scan.title', 'Import 3D scan'), icon: ScanLine, onSelect: onScan },
          {
            label: t('plan.addDrawing', 'Scanned drawing…'),
            icon: ImagePlus,
            onSelect: () => pickImage('floorplan_image'),
          },
          {
            label: t('plan.export', 'Export picture'),
            icon: Download,
            items: [
              { label: 'PNG', onSelect: () => save('image/png') },
              { label: 'JPEG', onSelect: () => save('image/jpeg') },
              { label: 'SVG', onSelect: () => save('image/svg+xml') },
            ],
          },
          {
            label: t('plan.deletePlan', 'Delete floor plan'),
            icon: Trash2,
            danger: true,
            // The deletion is passed as a function, so stepWithUndo runs it together with the
            // message that names the plan. Calling it directly would bypass that.
            onSelect: () =>
              stepWithUndo(t('plan.planDeleted', '{name} deleted', { name: plan.name }), () =>
                deleteFloorPlan(plan.id),
              ),
          },
        ]}
      />
      <input
        ref={input}
        type="file"
        hidden
        accept="image/*,.heic,.heif"
        aria-label={t('plan.imageFile', 'Picture file')}
        onChange={({ target }) => {
          // The file list can be null, and it is empty when nothing was chosen. In both cases file
          // is undefined and nothing is imported. Only the first file is taken.
          const [file] = target.files ?? []
          if (file) onImage(file, imageType.current)
          // Browsers fire no change event when the same file is picked again while the input still
          // holds it. Clearing the value lets the same picture be imported twice in a row.
          target.value = ''
        }}
      />
      <PromptModal
        isOpen={isNaming}
        title={t('plan.rename', 'Rename')}
        label={t('plan.name', 'Name')}
        initialValue={plan.name}
        onConfirm={(name) => {
          // Saves the name as confirmed, without trimming or checking it here, then closes the
          // dialog. Cancelling closes it without a write.
          updateFloorPlan(plan.id, { name }, { description: t('plan.rename', 'Rename') })
          setIsNaming(false)
        }}
        onCancel={() => setIsNaming(false)}
      />
    </ViewTools>
  )
}
