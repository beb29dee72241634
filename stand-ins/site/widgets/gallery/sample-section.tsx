import type { ComponentChildren } from 'preact'

/** With `framed`, the samples get a border, like a widget in its frame. */
export function SampleSection(props: {
  title: string
  wide?: boolean
  framed?: boolean
  children: ComponentChildren
}) {
  return (
    <section class={`gallery-piece ${props.wide ? 'gallery-wide' : ''}`}>
      <h2>{props.title}</h2>
      {props.framed ? <div class="gallery-frame">{props.children}</div> : props.children}
    </section>
  )
}
