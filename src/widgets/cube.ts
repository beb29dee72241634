import { createElement } from '../bridge/page/page-element'

/** Shows elements one at a time, on the sides of a cube that turns. */
export class Cube {
  private readonly container = createElement('div', 'pellmora-cube-container', true)
  private readonly wrapper = createElement('div', 'pellmora-cube-wrapper', true)
  private readonly slides: HTMLElement[] = []
  private shown = 0

  constructor(element: Element, onready?: () => void) {
    this.container.style.perspective = '1200px'
    this.container.style.overflow = 'hidden'
    this.container.append(this.wrapper)
    element.append(this.container)
    if (onready) queueMicrotask(onready)
  }

  addSlide(slide: HTMLElement) {
    slide.classList.add('pellmora-cube-slide')
    slide.style.cssText += 'position: absolute; inset: 0; backface-visibility: hidden'
    this.slides.push(slide)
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
    this.shown = Math.max(0, Math.min(this.shown + by, this.slides.length - 1))
    const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
    // Half a side's width lies between a side and the cube's middle.
    const half = this.container.clientWidth / 2
    this.slides.forEach((slide, at) => {
      const side = at - this.shown
      slide.toggleAttribute('inert', side !== 0)
      slide.style.transition = by && !isStill ? 'transform 0.3s' : 'none'
      slide.style.transform = `translateZ(${-half}px) rotateY(${Math.sign(side) * 90}deg) translateZ(${half}px)`
    })
  }
}
