import type { PoweredCamera } from './AllCamerasPower'

/** The person's own number, else what ten hours need. */
export const plannedBatteries = ({
  cameraPackage,
  summary,
}: Pick<PoweredCamera, 'cameraPackage' | 'summary'>): number | undefined =>
  cameraPackage.battery ? (cameraPackage.batteryCount ?? summary.batteriesNeeded) : undefined
