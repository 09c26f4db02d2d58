import { generateId } from '@/shared/utils/generateId'
import { deletePrivateFile, readPrivateFile, writePrivateFile } from './privateFiles'

/**
 * The local image store. Records refer to an image by "{OPFS}:" and its path in the private file system;
 * a bare file name means the folder of images.
 */
const referenceStart = '{OPFS}:'
const imageFolder = 'images'

const extensions: Record<string, string> = {
  'image/webp': 'webp',
  'image/jpeg': 'jpg',
  'image/png': 'png',
  'image/gif': 'gif',
  'image/heic': 'heic',
  'image/heif': 'heif',
  'image/avif': 'avif',
  'image/svg+xml': 'svg',
  'application/pdf': 'pdf',
}

export const isLocalImage = (reference: unknown): reference is string =>
  typeof reference === 'string' && reference.startsWith(referenceStart)

function pathOf(reference: string): string {
  const path = reference.startsWith(referenceStart) ? reference.slice(referenceStart.length) : reference
  return path.includes('/') ? path : `${imageFolder}/${path}`
}

/** One address per image for as long as the page stands: lists ask for the same image again and again. */
const addresses = new Map<string, Promise<string | null>>()

function forget(path: string) {
  const address = addresses.get(path)
  addresses.delete(path)
  void address?.then((url) => url && URL.revokeObjectURL(url)).catch(() => {})
}

async function openAddress(path: string): Promise<string | null> {
  const file = await readPrivateFile(path)
  return file && URL.createObjectURL(file)
}

export const imageStorageService = {
  /** Keeps an image and answers its reference. */
  async saveImage(image: Blob): Promise<string> {
    const path = `${imageFolder}/${generateId()}.${extensions[image.type] ?? 'bin'}`
    await writePrivateFile(path, image)
    return referenceStart + path
  },

  /** Puts an image back under the name that records refer to. */
  async saveImageFromBuffer(name: string, bytes: ArrayBuffer | Uint8Array<ArrayBuffer>): Promise<string> {
    const path = pathOf(name)
    await writePrivateFile(path, new Blob([bytes]))
    forget(path)
    return name.startsWith(referenceStart) ? name : referenceStart + name
  },

  /** An address that the page can show, or null for an image that is not here. It stays valid; don't revoke it. */
  async getImage(reference: string): Promise<string | null> {
    const path = pathOf(reference)
    const address = addresses.get(path) ?? openAddress(path)
    addresses.set(path, address)
    const url = await address.catch((error) => {
      addresses.delete(path)
      throw error
    })
    if (url === null) addresses.delete(path) // A missing image may be saved later.
    return url
  },

  /** The image as it lies on the disk: nothing is read before somebody needs its bytes. */
  getImageFile: (reference: string): Promise<File | null> => readPrivateFile(pathOf(reference)),

  async getImageBlob(reference: string): Promise<{ buffer: ArrayBuffer; type: string } | null> {
    const file = await imageStorageService.getImageFile(reference)
    return file && { buffer: await file.arrayBuffer(), type: file.type }
  },

  async deleteImage(reference: string): Promise<void> {
    const path = pathOf(reference)
    await deletePrivateFile(path)
    forget(path)
  },
}
