import {type ComponentProps, useContext, useEffect, useEffectEvent, useLayoutEffect, useRef} from 'react';
import {Modal as WebModal} from 'react-native-web';
import {BackHandler} from './BackHandler';
import {InFrontContext} from './focus/InFrontContext';
import {makeBackgroundInert} from './focus/makeInert';
import {focusHeading} from './focus/pageFocus';
import {letPressesThrough} from './letPressesThrough';

/**
 * react-native-web's modal. While it's open, the back step closes it and the page behind it is inert. Its heading takes
 * the focus, unless one of its fields does. If another page covers the modal's page, as after a tap on a notification,
 * the modal is hidden but keeps what was typed in it.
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
      {visible && <InertBackground isInFront={isInFront} />}
      {children}
    </WebModal>
  );
}

/**
 * Makes the page behind an open modal inert. When the modal closes, its content stays mounted while it fades out, but
 * this component doesn't.
 */
function InertBackground({isInFront}: {isInFront: boolean}) {
  const marker = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => {
    const {parentElement: content} = marker.current!;
    const root = content!.closest<HTMLElement>('body > *')!;
    // The member comes back by a tap on a tab. A double tap would also press what the modal shows in that place.
    if (root.style.visibility) letPressesThrough(root);
    // Don't reset this on unmount: a modal that closes while it's hidden must stay hidden as it fades out.
    root.style.visibility = isInFront ? '' : 'hidden';
    if (!isInFront) return;
    const removeLayer = makeBackgroundInert(content!);
    focusHeading(content!);
    return removeLayer;
  }, [isInFront]);
  return <span ref={marker} hidden />;
}
