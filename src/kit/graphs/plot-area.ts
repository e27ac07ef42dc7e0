import { computed, onMounted, shallowRef, toRaw, watch, type Ref } from 'vue'

/** The outer size of a chart and the margins around its plot, in pixels. */
export interface PlotSize {
  width?: number | string
  height?: number | string
  marginTop?: number | string
  marginBottom?: number | string
  marginLeft?: number | string
  marginRight?: number | string
}

export interface PlotArea {
  left: number
  top: number
  plotWidth: number
  plotHeight: number
}

export interface Tick {
  at: number
  label: string
}

/** The area for the plot. If the chart has no width or height, it takes that of the rendered element. */
export function usePlotArea(size: PlotSize, element: Ref<Element | undefined>) {
  const rendered = shallowRef({ width: 0, height: 0 })
  onMounted(() => {
    if (!size.width || !size.height) rendered.value = element.value!.getBoundingClientRect()
  })
  return computed((): PlotArea => {
    const left = pixels(size.marginLeft)
    const top = pixels(size.marginTop)
    const width = pixels(size.width) || rendered.value.width
    const height = pixels(size.height) || rendered.value.height
    return {
      left,
      top,
      plotWidth: Math.max(0, width - left - pixels(size.marginRight)),
      plotHeight: Math.max(0, height - top - pixels(size.marginBottom)),
    }
  })
}

const pixels = (given?: number | string) => Number(given) || 0

/** The data that a chart draws. It ignores changes within the data, and stays if the data becomes undefined. */
export function useDrawnData<T extends object>(given: () => T | undefined) {
  const drawn = shallowRef<T>()
  watch(
    given,
    (data) => {
      if (data) drawn.value = toRaw(data)
    },
    { immediate: true },
  )
  return drawn
}
