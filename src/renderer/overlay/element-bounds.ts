import type { Box, ElementBounds } from '../records';

/** The box around an element and all that shows inside it. */
export function getBoundingBoxForElementAndChildren(element: Element): Box {
  const boxes = [element, ...element.querySelectorAll('*')]
    .filter(part => part === element || part.getClientRects().length > 0)
    .map(part => part.getBoundingClientRect());
  const x = Math.min(...boxes.map(box => box.left));
  const y = Math.min(...boxes.map(box => box.top));
  return {
    x,
    y,
    width: Math.max(...boxes.map(box => box.right)) - x,
    height: Math.max(...boxes.map(box => box.bottom)) - y,
  };
}

/** Measures a whole bubble or button and the text part in it, from the overlay's top left corner. */
export function measureElement(host: Element, whole: Element, textPart: Element): ElementBounds {
  const layer = host.parentElement;
  const origin = layer?.getBoundingClientRect() ?? { left: 0, top: 0, width: 0 };
  // The overlay may be shown smaller; the measures are those of its full size.
  const scale = (layer && origin.width / Number.parseFloat(getComputedStyle(layer).width)) || 1;
  const boxOf = (element: Element) => {
    const { x, y, width, height } = getBoundingBoxForElementAndChildren(element);
    return {
      x: (x - origin.left) / scale,
      y: (y - origin.top) / scale,
      width: width / scale,
      height: height / scale,
    };
  };
  const style = getComputedStyle(textPart);
  const pixels = (text: string) => Number.parseFloat(text) || 0;
  return {
    ...boxOf(textPart),
    fullElementBounds: boxOf(whole),
    fontFamily: style.fontFamily,
    fontSize: pixels(style.fontSize),
    fontStyle: style.fontWeight,
    textAlign: style.textAlign,
    textColor: style.color,
    ...(style.lineHeight !== 'normal' && { lineSpacing: pixels(style.lineHeight) }),
    paddingTop: pixels(style.paddingTop),
    paddingBottom: pixels(style.paddingBottom),
    paddingLeft: pixels(style.paddingLeft),
    paddingRight: pixels(style.paddingRight),
  };
}
