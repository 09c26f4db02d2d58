import { ownValue } from '@/shared/utils/plain'
import type { CameraPackage, Project } from '@/types'

/** Several values, as older versions kept them, in one line. */
export const specText = (value: unknown): string =>
  Array.isArray(value) ? value.filter(Boolean).join(', ') : String(value ?? '')

const firstOf = (...values: unknown[]): string => values.map(specText).find(Boolean) ?? ''

/** What a camera records; what its package leaves open is the project's. */
export function recordingSpecs(camera: Partial<CameraPackage>, project: Partial<Project>) {
  const required = project.projectRequirements?.cameraSpecs
  const delivery = project.settings?.deliverySpecs
  return {
    resolution: firstOf(camera.recordingResolution, required?.recordingResolution, project.resolution),
    aspectRatio: firstOf(
      camera.aspectRatio,
      ownValue(delivery, 'aspectRatio'),
      required?.aspectRatio,
      project.aspectRatio,
    ),
    codec: firstOf(camera.codec, required?.codec, project.codec),
    frameRate: firstOf(
      camera.baseFrameRate,
      ownValue(delivery, 'baseFramerate'),
      required?.baseFrameRate,
      project.framerate,
    ),
  }
}

/** "25" is stored, and chosen as "25 fps". */
export const frameRateText = (frameRate: string): string =>
  /\d$/.test(frameRate) ? `${frameRate} fps` : frameRate
