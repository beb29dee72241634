import { Component } from 'preact'

interface PictureProps {
  src?: string
  alt: string
  class?: string
  /** Added once the picture is there. */
  loadedClass?: string
  onLoaded?(): void
}

/** A picture that fades in when it has come; until then, and when it fails, its place is tinted. */
export class Picture extends Component<PictureProps> {
  private loaded?: string

  render({ src, alt, class: className = '', loadedClass = '', onLoaded }: PictureProps) {
    const isLoaded = src !== undefined && this.loaded === src
    return (
      <span class={`pm-picture ${className} ${isLoaded ? `pm-loaded ${loadedClass}` : ''}`}>
        <img
          src={src}
          alt={alt}
          onLoad={() => {
            this.loaded = src
            onLoaded?.()
          }}
        />
      </span>
    )
  }
}
