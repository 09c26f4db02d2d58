import { type RefObject, useCallback, useEffect, useState } from 'react'
import { reportInfo } from '@/shared/services/logger'

/** Torch and still pictures are newer than the types of the browser. */
interface CameraTrack extends MediaStreamTrack {
  getCapabilities: () => MediaTrackCapabilities & { torch?: boolean }
}
interface StillCamera {
  takePhoto: () => Promise<Blob>
}
type StillCameraClass = new (track: MediaStreamTrack) => StillCamera

const stillCameraClass = () => (globalThis as { ImageCapture?: StillCameraClass }).ImageCapture

/** Where the camera takes pictures of its own, the preview can be smaller. */
const request = (): MediaTrackConstraints => {
  const width = stillCameraClass() ? 1920 : 3200
  return { facingMode: 'environment', width: { ideal: width }, height: { ideal: (width * 3) / 4 } }
}

/** How long a camera may take for a picture of its own. */
const photoMs = 2500

export interface CameraPhoto {
  photo: Blob
  /** The photo shows just what the preview did; a picture of the camera's own may be wider. */
  isPreview: boolean
}

async function grabFrame(video: HTMLVideoElement): Promise<CameraPhoto> {
  const canvas = document.createElement('canvas')
  canvas.width = video.videoWidth
  canvas.height = video.videoHeight
  canvas.getContext('2d')?.drawImage(video, 0, 0)
  const photo = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.92))
  if (!photo) throw new Error('The camera gave no picture')
  return { photo, isPreview: true }
}

export interface CameraStream {
  state: 'starting' | 'running' | 'refused'
  /** The light of the camera; null where it has none. */
  torch: { isOn: boolean; toggle: () => void } | null
  takePhoto: () => Promise<CameraPhoto>
}

/** Shows the rear camera in a video element, and lets go of it with the page. */
export function useCameraStream(videoRef: RefObject<HTMLVideoElement | null>): CameraStream {
  const [state, setState] = useState<CameraStream['state']>('starting')
  const [track, setTrack] = useState<CameraTrack | null>(null)
  const [isLit, setIsLit] = useState(false)

  useEffect(() => {
    let isGone = false
    let stream: MediaStream | null = null
    const stop = () => {
      for (const running of stream?.getTracks() ?? []) running.stop()
    }
    const start = async () => {
      stream = await navigator.mediaDevices.getUserMedia({ video: request(), audio: false })
      const [camera] = stream.getVideoTracks()
      const video = videoRef.current
      if (isGone || !video || !camera) return stop()
      video.srcObject = stream
      await video.play()
      if (isGone) return
      setTrack(camera as CameraTrack)
      setState('running')
    }
    const open = () =>
      void start().catch((error: unknown) => {
        if (isGone) return
        reportInfo({ message: 'No camera', error, source: 'useCameraStream' })
        setState('refused')
      })
    // Phones take the camera away while another application is in front.
    const comeBack = () => {
      const isLost = stream?.getVideoTracks().every(({ readyState }) => readyState === 'ended')
      if (document.visibilityState === 'visible' && isLost) open()
    }
    open()
    document.addEventListener('visibilitychange', comeBack)
    return () => {
      isGone = true
      document.removeEventListener('visibilitychange', comeBack)
      stop()
    }
  }, [videoRef])

  const takePhoto = useCallback(async () => {
    const video = videoRef.current
    if (!video) throw new Error('There is no camera')
    const StillCamera = stillCameraClass()
    if (!StillCamera || !track) return grabFrame(video)
    const late = new Promise<never>((_resolve, reject) => {
      setTimeout(() => reject(new Error('The camera takes too long')), photoMs)
    })
    try {
      return { photo: await Promise.race([new StillCamera(track).takePhoto(), late]), isPreview: false }
    } catch (error) {
      reportInfo({ message: 'The picture comes from the preview', error, source: 'useCameraStream' })
      return grabFrame(video)
    }
  }, [videoRef, track])

  const hasTorch = track?.getCapabilities?.().torch === true
  const toggle = () => {
    const advanced = [{ torch: !isLit } as MediaTrackConstraintSet]
    track?.applyConstraints({ advanced }).then(
      () => setIsLit(!isLit),
      (error: unknown) => reportInfo({ message: 'No light', error, source: 'useCameraStream' }),
    )
  }
  return { state, torch: hasTorch ? { isOn: isLit, toggle } : null, takePhoto }
}
