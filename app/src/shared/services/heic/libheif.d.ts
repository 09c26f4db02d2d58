declare module 'libheif-js/libheif-wasm/libheif-bundle.mjs' {
  interface Target {
    data: Uint8ClampedArray
    width: number
    height: number
  }
  interface HeifImage {
    is_primary(): boolean
    get_width(): number
    get_height(): number
    /** Fills the target; null when the picture is broken. */
    display<T extends Target>(target: T, done: (target: T | null) => void): void
    free(): void
  }
  export default function libheif(): { HeifDecoder: new () => { decode(file: Uint8Array): HeifImage[] } }
}
