import { Component } from 'preact'
import { pictureLoading } from './picture-loading'

interface PictureProps {
  src?: string
  alt: string
}

/** A picture that fades in when it has loaded. Until then, and after a failure, its area is tinted. */
export class Picture extends Component<PictureProps> {
  private loadedSrc?: string

  render({ src, alt }: PictureProps) {
    const isLoaded = src !== undefined && this.loadedSrc === src
    return (
      <span class={`pm-picture ${isLoaded ? 'pm-loaded' : ''}`}>
        <img
          loading={pictureLoading()}
          src={src}
          alt={alt}
          onLoad={() => {
            this.loadedSrc = src
            this.forceUpdate()
          }}
        />
      </span>
    )
  }
}
