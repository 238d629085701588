import {StyleSheet, View} from 'react-native';
import {Path, Svg} from 'react-native-svg';
import {useT} from '../../i18n';
import {color, LiveChip} from '../../ui';
import {ovalPath, overlayPath, roundedPath} from '../../ui/camera/guideGeometry';
import {useMeasuredSize} from '../../ui/useMeasuredSize';
import '../texts/selfie';

const LABEL = {width: 140, above: 34};
/** The height of the advice at the top. Labels that would overlap it are left out. */
const TOP_LINE_HEIGHT = 48;
/** The oval's share of the guides' width. */
const OVAL_WIDTH_SHARE = 0.36;
const OVAL_HEIGHT_PER_WIDTH = 1.29;
/** The most of the preview's height that the oval may take. */
const MAX_OVAL_HEIGHT_SHARE = 0.55;

interface SelfieGuidesProps {
  faceFound: boolean;
  cardFound: boolean;
}

/**
 * Draws over the preview where to hold face and card. The photo is taken even if they are elsewhere in the picture.
 * Screen readers get the checks below instead.
 */
export function SelfieGuides({faceFound, cardFound}: SelfieGuidesProps) {
  const {t} = useT();
  const {onLayout, ...overlay} = useMeasuredSize();
  // On a tablet in landscape, wider guides would be too far apart: the member couldn't hold her card out that far.
  const guidesWidth = Math.min(
    overlay.width,
    (overlay.height * MAX_OVAL_HEIGHT_SHARE) / OVAL_HEIGHT_PER_WIDTH / OVAL_WIDTH_SHARE,
  );
  const left = (overlay.width - guidesWidth) / 2;
  const width = guidesWidth * OVAL_WIDTH_SHARE;
  const face = {
    x: left + guidesWidth * 0.36,
    y: overlay.height * 0.42,
    height: width * OVAL_HEIGHT_PER_WIDTH,
  };
  const card = {x: left + guidesWidth * 0.775, y: overlay.height * 0.48, height: width / 1.4};
  const hasLabels = face.y - face.height / 2 - LABEL.above >= TOP_LINE_HEIGHT;
  const oval = ovalPath(face.x, face.y, width / 2, face.height / 2);
  const box = roundedPath(
    {x: card.x - width / 2, y: card.y - card.height / 2, width, height: card.height},
    12,
  );
  const outline = (found: boolean) => (found ? color.brand : color.onInk80);
  const label = ({x, y, height}: typeof face, text: string, found: boolean) => (
    <View style={[styles.label, {left: x - LABEL.width / 2, top: y - height / 2 - LABEL.above}]}>
      <LiveChip label={text} passed={found} style={styles.centred} />
    </View>
  );
  return (
    <View aria-hidden pointerEvents="none" style={StyleSheet.absoluteFill} onLayout={onLayout}>
      {overlay.width > 0 && (
        <>
          <Svg {...overlay} style={StyleSheet.absoluteFill}>
            <Path d={overlayPath(overlay) + oval + box} fill={color.cameraDim} fillRule="evenodd" />
            <Path d={oval} fill="none" stroke={outline(faceFound)} strokeWidth={4} />
            <Path d={box} fill="none" stroke={outline(cardFound)} strokeWidth={4} />
          </Svg>
          {hasLabels && label(face, t('liveness.selfie.chip.face'), faceFound)}
          {hasLabels && label(card, t('liveness.selfie.chip.id'), cardFound)}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  label: {position: 'absolute', width: LABEL.width},
  centred: {alignSelf: 'center'},
});
