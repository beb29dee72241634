/*
 * Stacks its slides in one place and rotates them in 3D, so that one faces the shopper. Adding a
 * slide and stepping both go through `turn`, which sets the styles of all slides anew.
 */
import { createElement } from '../bridge/page/page-element'

/** A carousel: shows one element at a time, like the sides of a cube that turns. */
export class Cube {
  private readonly container = createElement('div', 'pellmora-cube-container', true)
  private readonly wrapper = createElement('div', 'pellmora-cube-wrapper', true)
  private shownIndex = 0

  constructor(element: Element, onready?: () => void) {
    this.container.style.overflow = 'hidden'
    this.wrapper.style.perspective = '1200px'
    this.container.append(this.wrapper)
    element.append(this.container)
    if (onready) queueMicrotask(onready)
  }

  addSlide(slide: HTMLElement) {
    this.wrapper.append(slide)
    this.turn(0)
  }

  slideBack() {
    this.turn(-1)
  }

  slideNext() {
    this.turn(1)
  }

  private turn(by: number) {
    const slides = [...this.wrapper.children] as HTMLElement[]
    // Stops at both ends instead of going round. Without slides the index stays 0.
    this.shownIndex = Math.max(0, Math.min(this.shownIndex + by, slides.length - 1))
    const isInstant = !by || matchMedia('(prefers-reduced-motion: reduce)').matches
    slides.forEach((slide, index) => {
      // With slide 1 of three shown, the sides are -1, 0 and 1, which gives -90, 0 and 90 degrees.
      const side = Math.sign(index - this.shownIndex)
      slide.toggleAttribute('inert', side !== 0)
      slide.style.cssText += `position: absolute; inset: 0; backface-visibility: hidden;
        transform: rotateY(${side * 90}deg); transition: transform ${isInstant ? 0 : 0.3}s;
        transform-origin: 50% 50% ${-this.container.clientWidth / 2}px`
    })
  }
}
