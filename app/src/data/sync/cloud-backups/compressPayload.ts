import { compressJson, decompressText } from '@/data/persistence'
import { reportError, reportInfo, reportWarn } from '@/shared/services/logger'

type CompressionResult =
  | { compressed: false; data: unknown; originalSize?: number }
  | {
      compressed: true
      data: number[]
      originalSize: number
      compressedSize: number
      /** How many percent smaller the payload has become. */
      compressionRatio: number
    }

const source = 'compression'
/** Texts shorter than this hardly shrink. */
const leastCharacters = 10_240

/** Never fails: what can't be compressed travels as it is. */
export async function compressPayload(payload: unknown): Promise<CompressionResult> {
  if (typeof CompressionStream === 'undefined') {
    reportWarn({ message: 'Compression skipped: this browser has no compression stream', source })
    return { compressed: false, data: payload }
  }
  const originalSize = JSON.stringify(payload)?.length ?? 0
  const plain = { compressed: false, data: payload, originalSize } as const
  if (originalSize < leastCharacters) return plain
  try {
    reportInfo({ message: `Compressing payload (${originalSize} bytes)`, source })
    const bytes = new Uint8Array(await (await compressJson(payload)).arrayBuffer())
    const compressionRatio = Math.round((1 - bytes.length / originalSize) * 100)
    reportInfo({
      message: `Compressed ${originalSize} -> ${bytes.length} bytes (${compressionRatio}% reduction)`,
      source,
    })
    return {
      compressed: true,
      data: [...bytes],
      originalSize,
      compressedSize: bytes.length,
      compressionRatio,
    }
  } catch (error) {
    reportError({ message: 'Failed to compress, using uncompressed', error, source })
    return plain
  }
}

export const decompressPayload = async (result: CompressionResult): Promise<unknown> =>
  result.compressed ? JSON.parse(await decompressText(new Blob([new Uint8Array(result.data)]))) : result.data
