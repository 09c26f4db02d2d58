/// <reference types="vite/client" />
import type { CarnetRow } from '@/data/carnet'
import { exportCarnet } from '@/data/pdf/carnet/exportCarnet'
import { imageStorageService } from '@/shared/services/imageStorageService'
import { watchPauses } from '../watchPauses'

const itemCount = 300
const photoCount = 100
const width = 1920
const height = 1280

/** As large as a photo that somebody took with a phone: blurred blocks over fine grain. */
async function takePhoto(): Promise<Blob> {
  const canvas = new OffscreenCanvas(width, height)
  const context = canvas.getContext('2d')
  if (!context) throw new Error('No drawing surface')
  for (let spot = 0; spot < 4000; spot++) {
    context.fillStyle = `hsl(${Math.random() * 360} 40% ${20 + Math.random() * 60}%)`
    context.fillRect(Math.random() * width, Math.random() * height, 60 * Math.random(), 40 * Math.random())
  }
  return canvas.convertToBlob({ type: 'image/webp', quality: 0.85 })
}

let items: CarnetRow[] = []

async function prepare(): Promise<number> {
  const photos: string[] = []
  let size = 0
  for (let index = 0; index < photoCount; index++) {
    const photo = await takePhoto()
    size += photo.size
    photos.push(await imageStorageService.saveImage(photo))
  }
  items = Array.from({ length: itemCount }, (_, index) => ({
    id: `item-${index}`,
    name: `Lens ${index}`,
    categoryName: 'Lenses',
    isCase: false,
    quantity: 1,
    replacement_value: 1000,
    weight_kg: 1.2,
    photo_url: photos[index],
  }))
  return size / photoCount
}

async function wholeExport() {
  const watch = watchPauses()
  let lastStep = performance.now()
  let stillness = 0
  const start = performance.now()
  const { blob, skippedPhotos } = await exportCarnet({
    items,
    name: 'Kaltes Ufer',
    locale: 'en',
    onProgress() {
      const now = performance.now()
      stillness = Math.max(stillness, now - lastStep)
      lastStep = now
    },
  })
  if (skippedPhotos) throw new Error(`${skippedPhotos} photos are missing`)
  return { duration: performance.now() - start, size: blob.size, pause: watch.stop(), stillness }
}

/** From Cancel to the end, in the middle of the photos and while the paper is made. */
async function cancelAt(progress: number): Promise<number> {
  const controller = new AbortController()
  let cancelled = 0
  await exportCarnet({
    items,
    name: 'Kaltes Ufer',
    locale: 'en',
    signal: controller.signal,
    onProgress(done) {
      if (cancelled || done < progress) return
      cancelled = performance.now()
      controller.abort()
    },
  }).catch(() => {})
  return performance.now() - cancelled
}

Object.assign(window, { prepare, wholeExport, cancelAt })
