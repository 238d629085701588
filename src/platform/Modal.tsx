import {type ComponentProps, useContext, useEffect, useEffectEvent, useLayoutEffect, useRef} from 'react';
import {Modal as WebModal} from 'react-native-web';
import {BackHandler} from './BackHandler';
import {InFrontContext} from './focus/InFrontContext';
import {layAbove} from './focus/layAbove';
import {focusHeading} from './focus/pageFocus';
import {letPressesBy} from './letPressesBy';

/**
 * While a modal is open, the back step is a wish to close it, and what lies behind it is out of reach. Its heading takes
 * the focus, unless a field in it does. While another page covers its own, as after a tap on a notification, it's out of
 * sight and reach, and keeps what was typed in it.
 */
export function Modal({children, onRequestClose, ...modal}: ComponentProps<typeof WebModal>) {
  const {visible = true} = modal;
  const isInFront = useContext(InFrontContext);
  const close = useEffectEvent(() => {
    if (isInFront) onRequestClose?.(null as never);
    return isInFront;
  });
  useEffect(() => {
    if (!visible) return;
    const back = BackHandler.addEventListener('hardwareBackPress', () => close());
    return () => back.remove();
  }, [visible]);
  return (
    <WebModal {...modal} onRequestClose={isInFront ? onRequestClose : undefined}>
      {visible && <Layer isInFront={isInFront} />}
      {children}
    </WebModal>
  );
}

/** Marks where the modal lies, for as long as it's open: it is still drawn while it fades. */
function Layer({isInFront}: {isInFront: boolean}) {
  const mark = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => {
    const {parentElement: content} = mark.current!;
    const place = content!.closest<HTMLElement>('body > *')!;
    // A second tap on the tab that she comes back by would press what stands in it there.
    if (place.style.visibility) letPressesBy(place);
    // One that is closed out of sight stays there while it fades.
    place.style.visibility = isInFront ? '' : 'hidden';
    if (!isInFront) return;
    const lift = layAbove(content!);
    focusHeading(content!);
    return lift;
  }, [isInFront]);
  return <span ref={mark} hidden />;
}
