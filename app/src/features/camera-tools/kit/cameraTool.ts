import type { ComponentType } from 'react'

/** A tool on the hub, found in `features/camera-tools/<tool>/cameraTool.tsx`. */
export interface CameraTool {
  /** The tool's path in the route table. */
  path: string
  order: number
  /** A line drawing, `viewBox="0 0 320 120"`; its classes are in `ToolHub.css`. */
  Picture: ComponentType
  /** A hook: name, what the tool does or was last set to, and its last result on this device. */
  useCard: () => { name: string; detail: string; result?: string }
}
