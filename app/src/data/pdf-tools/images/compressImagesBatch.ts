/*
 * Compresses pictures one after the other and packs several into a ZIP. Each file goes through
 * compressImage, whose progress is fitted into the first 90 percent; packing takes the rest. Only
 * when all have succeeded are names made unique, sizes summed and the archive written, so a
 * failure or a cancel leaves no partial archive.
 */
import { createArchive } from '@/shared/utils/io/createArchive'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import type { ReportProgress } from '../pdfTool'
import { nameBeside } from '../toolOutput'
import type { CancelReference } from '../worker/pdfToolsWorkerClient'
import { type CompressedImage, type CompressImageOptions, compressImage } from './compressImage'

const cancelled: CompressedImage = { success: false, error: 'Cancelled.' }

/** One picture answers itself, several an archive. Never rejects: the first that fails ends the batch, by its name. */
export async function compressImagesBatch(
  files: readonly File[],
  options: CompressImageOptions,
  progress: ReportProgress = () => {},
  cancel: CancelReference = { current: false },
): Promise<CompressedImage> {
  const { length } = files
  if (!length) return { success: false, error: 'No files provided.' }
  try {
    const results: Extract<CompressedImage, { success: true }>[] = []
    for (const [index, file] of files.entries()) {
      if (cancel.current) return cancelled
      const report: ReportProgress = (percent, message = '') =>
        progress(
          Math.round((index / length + percent / 100 / length) * 90),
          `File ${index + 1}/${length}: ${message}`,
        )
      const result = await compressImage(file, options, report, cancel)
      // The spread keeps the error code, and the file is added so that the caller knows which one
      // failed. Results so far are dropped.
      if (!result.success) return { ...result, error: `Failed on "${file.name}": ${result.error}`, file }
      results.push(result)
    }
    // The check in the loop comes before each file, so a cancel during the last one is noticed
    // only here.
    if (cancel.current) return cancelled
    const [first] = results
    if (first && length === 1) {
      progress(100, 'Complete!')
      return first
    }
    const sum = (key: 'originalSize' | 'compressedSize') =>
      results.reduce((total, { metadata }) => total + metadata[key], 0)
    const originalSize = sum('originalSize')
    const compressedSize = sum('compressedSize')
    progress(92, 'Packaging into ZIP…')
    const named = new Map<string, Blob>()
    // The map is keyed by name: without nameBeside a second “photo.jpg” would replace the first
    // instead of becoming “photo (2).jpg”.
    for (const { blob, filename } of results) named.set(nameBeside(named, toSafeFileName(filename)), blob)
    const archive = createArchive()
    for (const [filename, blob] of named) await archive.addFile(filename, blob)
    const blob = archive.finish()
    progress(100, 'Complete!')
    // From 40 to 16 bytes is 60 percent. The value is negative where the files grew, and 0 for
    // empty originals, which would divide by zero.
    const saving = originalSize ? ((originalSize - compressedSize) / originalSize) * 100 : 0
    return {
      success: true,
      blob,
      filename: 'compressed_images.zip',
      metadata: {
        originalSize,
        compressedSize,
        compressionRatio: `${saving.toFixed(1)}%`,
        fileCount: results.length,
      },
    }
  } catch (error) {
    return { success: false, error: error instanceof Error ? error.message : 'Failed to compress images.' }
  }
}
