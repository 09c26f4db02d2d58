/*
 * Gives a browser a fake camera that plays a film from a temporary folder; the launch options
 * carry the film's path, and the file exists only once `show` has written it, so that comes before
 * a page opens the camera.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { LaunchOptions } from '@playwright/test'

/** A camera that shows the same picture again and again. */
export function createFilmedCamera() {
  const folder = mkdtempSync(join(tmpdir(), 'camera-'))
  const film = join(folder, 'camera.mjpeg')
  return {
    /** What `test.use` needs for a browser with this camera. */
    options: {
      permissions: ['camera'],
      // Adds to the launch arguments that are already set instead of replacing them.
      launchOptions: async (
        { launchOptions }: { launchOptions: LaunchOptions },
        use: (options: LaunchOptions) => Promise<void>,
      ) =>
        use({
          ...launchOptions,
          args: [
            ...(launchOptions.args ?? []),
            '--use-fake-ui-for-media-stream',
            '--use-fake-device-for-media-stream',
            `--use-file-for-fake-video-capture=${film}`,
          ],
        }),
    },
    // A film of this format is just JPEG pictures in a row, so `picture` must be a JPEG.
    show: (picture: Buffer) => writeFileSync(film, Buffer.concat(Array.from({ length: 5 }, () => picture))),
    remove: () => rmSync(folder, { recursive: true }),
  }
}
