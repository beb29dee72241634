import { Component } from 'preact'
import { pictureLoading } from './picture-loading'

interface PictureProps {
  src?: string
  alt: string
}

/** A picture that fades in when it has come; until then, and when it fails, its place is tinted. */
export class Picture extends Component<PictureProps> {
  private loaded?: string

  render({ src, alt }: PictureProps) {
    const isLoaded = src !== undefined && this.loaded === src
    return (
      <span class={`pm-picture ${isLoaded ? 'pm-loaded' : ''}`}>
        <img
          loading={pictureLoading()}
          src={src}
          alt={alt}
          onLoad={() => {
            this.loaded = src
            this.forceUpdate()
          }}
        />
      </span>
    )
  }
}
