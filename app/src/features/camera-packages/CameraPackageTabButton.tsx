import { cameraClass, Tape } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import type { ProjectCamera } from './projectCameras'

export interface CameraTabButtonProps {
  camera: ProjectCamera
  isActive: boolean
  tabIndex: number
  onSelect: () => void
  /** The part by which the tab is dragged, where tabs can be put in order. */
  handleRef?: (element: Element | null) => void
  isDragging?: boolean
}

/** One camera among the tabs: its tape and its label. */
export function CameraPackageTabButton({
  camera: { id, index, letter, name },
  isActive,
  tabIndex,
  onSelect,
  handleRef,
  isDragging = false,
}: CameraTabButtonProps) {
  return (
    <button
      ref={handleRef}
      type="button"
      role="tab"
      id={`camera-tab-${id}`}
      data-tab-id={id}
      aria-selected={isActive}
      aria-controls={isActive ? 'camera-panel' : undefined}
      tabIndex={tabIndex}
      className={classNames('camera-tab', cameraClass(index), isDragging && 'is-dragging')}
      onClick={onSelect}
    >
      <Tape camera={index} letter={letter} size="md" decorative />
      <span className="clip">{name}</span>
    </button>
  )
}
